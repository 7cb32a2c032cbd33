/*
 * Lets the user pick the debug window's scale by button or slider and keeps the choice in the
 * preferences. Init loads the stored scale into the shared DebugRuntimeGUI, OnDraw changes it
 * there, and Update stores it once it differs from the last stored value.
 */
namespace Brennik;

public sealed partial class DebugRuntimeGUI
{
    /// <summary>The page that sets the debug window's scale, which is kept in the preferences.</summary>
    private sealed class SettingWindow(DebugRuntimeGUI debugGui) : IDebugWindow
    {
        private const string ScaleKey = "debug_runtime_gui_window_scale";
        private const float MinScale = 0.7f;

        private float lastWindowScale = 1f;

        /// <summary>
        /// Both values start equal, so that loading alone stores nothing; a stored 0.3 is raised to
        /// 0.7.
        /// </summary>
        public void Init() => debugGui.WindowScale = lastWindowScale = Math.Clamp(PlayerPrefHelper.GetFloat(ScaleKey, 1f), MinScale, 1f);

        public void OnDraw()
        {
            GuiLayout.Space(10f);
            GuiLayout.BeginHorizontal();
            ScaleButton("Scale X 1", 1f);
            ScaleButton("Scale X 0.9", 0.9f);
            ScaleButton("Scale X 0.8", 0.8f);
            ScaleButton("Scale X 0.7", MinScale);
            GuiLayout.EndHorizontal();
            GuiLayout.Space(10f);
            // The slider starts from the scale that a button above may just have set.
            debugGui.WindowScale = GuiLayout.HorizontalSlider(debugGui.WindowScale, MinScale, 1f, new GuiOptions(Height: 100f) { MaxWidth = 500f });
        }

        public void Update()
        {
            if (debugGui.WindowScale == lastWindowScale)
                return;
            lastWindowScale = debugGui.WindowScale;
            PlayerPrefHelper.SetFloat(ScaleKey, lastWindowScale);
        }

        private void ScaleButton(string caption, float scale)
        {
            if (GuiLayout.Button(caption, new GuiOptions(100f, 40f)))
                debugGui.WindowScale = scale;
        }
    }
}
