components = {}
for _, name in ipairs { "metadata", "default-nodes", "default-nodes-api", "mixer-api",
                        "si-node", "si-audio-adapter", "si-audio-endpoint", "si-standard-link" } do
  components[name] = { "libwireplumber-module-" .. name, type = "module" }
end
for _, name in ipairs { "access/access-default", "create-item", "policy-node" } do
  components[name] = { name .. ".lua", type = "script/lua", args = { move = true, follow = true, rules = {} } }
end
