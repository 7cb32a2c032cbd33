-- The buttons of the developer tools' GM view. lib/commands.lua says what the commands do.

local function button(name, autoExecute, ...)
  local commands = {}
  for i, command in ipairs({ ... }) do
    commands[i] = { command = command }
  end
  return { btn_name = name, auto_execute = tostring(autoExecute), gm = commands }
end

return {
  gm_command_list = {
    button("慢动作 Slow motion", true, "/gm timescale:0.25"),
    button("正常速度 Normal speed", true, "/gm timescale:1"),
    button("加等级 Set level", false, "/gm setrolelevel:30"),
    button("热执行代码 Run Lua", false, "/cmd InsertLua Engine.Time.FrameCount"),
    button("快速重连 Reconnect", true, "/cmd reconnect"),
    button("资源统计 Resources", true, "/cmd resources"),
  },
}
