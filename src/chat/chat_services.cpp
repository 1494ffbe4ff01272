#include "chat/chat_services.h"

void StartChatServices() {}
