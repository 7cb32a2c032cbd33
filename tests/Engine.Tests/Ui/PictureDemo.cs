using System.Numerics;
namespace Engine.Tests;
public sealed class PictureDemo() : UiTest(960, 540)
{
    [Fact]
    public void Picture()
    {
        var panel = Add<Image>(20, 20, 460, 500); panel.Color = new Color(0.13f, 0.15f, 0.2f);
        var light = Add<Image>(490, 20, 450, 500); light.Color = new Color(0.95f, 0.94f, 0.9f);
        int y = 480;
        foreach (var size in new[] { 12, 14, 16, 20, 24, 32 })
        {
            foreach (var (parent, color) in new[] { (panel, Color.White), (light, Color.Black) })
            {
                var text = Add<Text>(12, y - 20 - size, 430, size * 1.4f, parent);
                text.Content = $"灯笼庭院 Lantern Court 日月盈昃 {size}px Quick fox";
                text.FontSize = size; text.Color = color; text.HorizontalOverflow = HorizontalOverflow.Overflow;
            }
            y -= (int)(size * 1.5f) + 4;
        }
        foreach (var (parent, color) in new[] { (panel, new Color(1f, 0.85f, 0.55f)), (light, new Color(0.45f, 0.1f, 0.08f)) })
        {
            var text = Add<Text>(12, 60, 430, 180, parent);
            text.Content = "<b>粗体 Bold</b> <i>斜体 Italic</i> <size=26>大</size><color=red>红</color> a < b\n天地玄黄，宇宙洪荒。日月盈昃，辰宿列张。寒来暑往，秋收冬藏。闰余成岁，律吕调阳。The quick brown fox jumps over the lazy dog and keeps running.";
            text.FontSize = 18; text.Color = color;
        }
        var fill = Add<Image>(20, 12, 40, 40, panel); fill.Type = ImageType.Filled; fill.FillAmount = 0.7f; fill.Color = new Color(0.9f, 0.4f, 0.3f);
        Draw(new Color(0.3f, 0.3f, 0.35f));
        File.WriteAllBytes("/tmp/ui/demo.png", ImageFile.EncodePng(Target.Read()));
    }
}
