/*
 * Loads a small menu from prefab JSON and checks that its components come out as written. The test
 * opens the JSON as a bundle, instantiates the loaded template and runs one frame before it reads
 * sizes and values from the copy. Last, it fires the button and compares the copy with the
 * template.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class UiPrefabTests : BundleTest
{
    private const string Menu = """
        {
          "name": "Menu",
          "Canvas": {},
          "CanvasScaler": { "scaleMode": "ScaleWithScreenSize", "referenceResolution": [640, 360], "match": 1 },
          "GraphicRaycaster": {},
          "VerticalLayoutGroup": { "padding": { "left": 4, "top": 2 }, "spacing": 6, "childAlignment": "UpperLeft", "expandChildHeight": false },
          "children": [
            {
              "name": "Start",
              "anchorMin": [0.5, 0], "anchorMax": [0.5, 0], "sizeDelta": [200, 56],
              "Image": { "type": "Sliced", "color": "#3a6ea5", "raycastTarget": false },
              "Button": {
                "transition": "ColorTint",
                "colors": { "pressed": "#808080" },
                "click": { "stored": [{ "target": "/Menu/Start", "member": "SetActive", "argument": "false" }] },
              },
              "children": [{
                "name": "Label", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0],
                "Text": { "text": "开始 Start", "fontSize": 24, "alignment": "MiddleCenter", "fontStyle": "Bold" },
              }],
            },
            { "name": "Volume", "sizeDelta": [200, 10], "Slider": { "value": 30, "maxValue": 100, "wholeNumbers": true } },
          ],
        }
        """;

    [Fact]
    public void A_UI_prefab_works_as_authored()
    {
        // 1280 / 640 and 720 / 360 are both 2, so the expected scale factor is 2 however match
        // weighs width against height.
        TestDisplay.Resize(1280, 720);
        var template = Open("ui", ("menu.prefab", Menu)).Load<GameObject>("menu")!;
        Assert.Empty(TakeWarnings());
        var menu = EngineObject.Instantiate(template);
        var start = menu.GetComponentInChildren<Button>()!;
        var text = start.GetComponentInChildren<Text>()!;
        Frame.Run();
        Assert.Equal(("开始 Start", 24, FontStyle.Bold, Alignment.MiddleCenter), (text.Content, text.FontSize, text.FontStyle, text.Alignment));
        // The label's anchors span its parent and its sizeDelta is zero, so it takes over the
        // button's 200 × 56.
        Assert.Equal(new Vector2(200, 56), text.RectTransform.Rect.Size);
        Assert.Equal(2f, menu.GetComponent<Canvas>()!.ScaleFactor);
        // The JSON sets only the pressed colour, #808080 or 128 per channel; the normal one has to
        // keep its default, white.
        Assert.Equal((new Color32(128, 128, 128, 255).ToColor(), Color.White), (start.Colors.Pressed, start.Colors.Normal));
        Assert.Equal(30f, menu.GetComponentInChildren<Slider>()!.Value);
        // The stored target "/Menu/Start" has to lead to the copy: if it still led to the
        // template, the template's child would be the one switched off.
        start.Click.Invoke();
        Assert.False(start.GameObject.ActiveSelf);
        Assert.True(template.Transform.GetChild(0).GameObject.ActiveSelf);
    }
}
