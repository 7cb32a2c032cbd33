/*
 * Turns the game's messages and questions into a DeviceDialog on the DeviceScreen. Nothing is
 * returned: a button's action raises "onPick" on the proxy that came with its label, so in
 * showConfirm the answer lies in which of the two proxies hears it.
 */
namespace Player.Device;

[JavaName("com.brennik.android.DialogManager")]
internal static class DialogManager
{
    private const string Listener = "com.brennik.android.DialogListener";

    public static void showMessage(string title, string message, string buttonLabel, [JavaName(Listener)] JavaProxy listener) =>
        DeviceScreen.Show(new DeviceDialog(title, message) { Yes = (buttonLabel, () => listener.Raise("onPick")) });

    public static void showConfirm(
        string title, string message, string confirmLabel, [JavaName(Listener)] JavaProxy confirm, string cancelLabel, [JavaName(Listener)] JavaProxy cancel) =>
        DeviceScreen.Show(new DeviceDialog(title, message)
        {
            Yes = (confirmLabel, () => confirm.Raise("onPick")),
            No = (cancelLabel, () => cancel.Raise("onPick")),
        });
}
