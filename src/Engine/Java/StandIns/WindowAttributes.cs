/*
 * Holds the brightness in a public field, which reflection finds by name.
 */
namespace Engine.StandIns;

[JavaName("android.view.WindowManager$LayoutParams")]
internal sealed class WindowAttributes
{
    public float screenBrightness;
}
