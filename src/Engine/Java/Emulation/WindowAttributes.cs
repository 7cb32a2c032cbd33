/*
 * Carries a copied brightness; changes reach the screen only through Window.setAttributes.
 */
namespace Engine.JavaEmulation;

[JavaName("android.view.WindowManager$LayoutParams")]
internal sealed class WindowAttributes
{
    public float screenBrightness;
}
