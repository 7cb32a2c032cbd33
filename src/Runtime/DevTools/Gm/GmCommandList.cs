using Scripting;

namespace Brennik;

/// <summary>The buttons of the GM view: those that the game's scripts configure, or the built-in ones.</summary>
internal static class GmCommandList
{
    public static readonly GMItem[][] BuiltInRows =
    [
        [
            Item("Gmlist", "/cmd gmlist 4"), Item("GmAdditem", "/gm additem:101 1 0"), Item("GmActiveNextState", "/gm activitynextstate:5"),
            Item("GM获得", "/cmd quickitem"), Item("关闭自动挂机", "/cmd guaji off") with { autoExecute = true },
        ],
        [
            Item("清空货币", "/gm decmoney:9999999999"), Item("设置VIP", "/gm setvip:12"), Item("充值", "/gm addchongzhi:9999999999"),
            Item("清空背包", "/gm clearbag:"), Item("增加攻击力", "/gm changegongji:9999999999"),
        ],
        [Item("转职", "/gm zhuanzhi:"), Item("热执行代码", "/cmd InsertLua ")],
        [
            Item("加等级", "/gm setrolelevel:300"), Item("加科技点", "/gm xingchen:1 1000"), Item("加科技币", "/gm xingchen:2 1000"),
            Item("resetdaycount", "/gm resetdaycount:"), Item("addday", "/gm addday:"), Item("服务器热更新", "/gm hotupdate:"),
        ],
        [Item("一键获取本职业15阶装备", "/cmd fifteenthqeuip"), Item("跳任务", "/gm jumptotrunk:1880"), Item("添加6件神兽装备", "/gm additem:23626 1 0")],
    ];

    /// <summary>Reads the module "config/gm_command_list"; null if it has no list.</summary>
    /// <exception cref="ScriptException">The module is missing or fails.</exception>
    /// <exception cref="InvalidDataException">An entry has a field of the wrong type.</exception>
    public static GMItem[]? Read(ScriptState state)
    {
        state.Run("gm_command_list = require(\"config/gm_command_list\")");
        if (state["gm_command_list"] is not ScriptTable module || module["gm_command_list"] is not ScriptTable list)
            return null;
        return [.. Entries(list).Select(static entry => new GMItem(
            Field<string>(entry, "btn_name"),
            [.. Entries(Field<ScriptTable>(entry, "gm")).Select(static command => Field<string>(command, "command"))],
            entry["auto_execute"] is not null && Field<string>(entry, "auto_execute") == "true"))];
    }

    private static GMItem Item(string caption, string command) => new(caption, [command], false);

    private static IEnumerable<ScriptTable> Entries(ScriptTable array) => Enumerable.Range(1, array.Length).Select(index => Field<ScriptTable>(array, index));

    private static T Field<T>(ScriptTable table, object key) where T : class =>
        table[key] as T ?? throw new InvalidDataException($"The field '{key}' of the GM command list has the wrong type.");
}
