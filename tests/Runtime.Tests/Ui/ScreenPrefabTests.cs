namespace Runtime.Tests.Ui;

public sealed class ScreenPrefabTests : AssetTest
{
    private const string Hero = """
        {
          "name": "Hero",
          "Canvas": {},
          "Brennik.UIVariableTable": { "variables": [{ "name": "hp", "type": "Integer" }, { "name": "max", "type": "Integer", "integerValue": 90 }] },
          "Brennik.UIEventTable": { "events": ["Heal"] },
          "Brennik.UINameTable": { "binds": [{ "name": "Health", "widget": "./Health" }] },
          "children": [
            { "name": "Health", "Text": {}, "Brennik.UIVariableBindText": { "format": "{0}/{1}", "paramBinds": ["hp", "max"] } },
            {
              "name": "Heal", "Image": {}, "Button": { "navigation": { "mode": "Explicit", "down": "../Quality" } },
              "Brennik.UIEventBindClick": { "eventName": "Heal" },
              "Brennik.UIVariableBindInteractable": { "variables": [{ "variableName": "hp", "compareMode": "Great", "referenceInt": 0 }] },
            },
            {
              "name": "Quality",
              "Dropdown": { "template": "./List", "itemText": "./List/Row", "value": 1, "options": [{ "text": "low" }, { "text": "high" }] },
              "children": [{ "name": "List", "Image": {}, "children": [{ "name": "Row", "Toggle": {}, "Text": {} }] }],
            },
          ],
        }
        """;

    protected override void MakePackagedFiles()
    {
        WriteGame("props/hero.prefab", Hero);
        base.MakePackagedFiles();
    }

    [Fact]
    public void Each_instance_of_an_authored_screen_has_tables_and_widgets_of_its_own()
    {
        var prefab = Load("props", "hero.prefab").GetObject<GameObject>()!;
        var screens = new[] { EngineObject.Instantiate(prefab), EngineObject.Instantiate(prefab) };
        screens[0].GetComponent<UIVariableTable>()!.FindVariable("hp")!.SetValue(30L);
        Assert.Equal(["30/90", "0/90"], screens.Select(screen => screen.GetComponent<UINameTable>()!.Find("Health")!.GetComponent<Text>()!.Content));
        Assert.Equal([true, false], screens.Select(screen => screen.GetComponentInChildren<Button>()!.Interactable));

        var dropdown = (Dropdown)screens[0].GetComponentInChildren<Button>()!.FindSelectable(MoveDirection.Down)!;
        dropdown.Show();
        Assert.Equal([("low", false), ("high", true)], screens[0].GetComponentsInChildren<Toggle>().Select(row => (row.GetComponent<Text>()!.Content, row.IsOn)));
    }
}
