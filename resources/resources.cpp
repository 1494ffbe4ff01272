// A library needs a source file; its content is what lies beside it.
