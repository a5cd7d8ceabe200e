/*
 * Listens for EXIT_APPLICATION on the UIMessenger from construction until disposal, and answers it
 * with a dialog. The game quits only through the dialog's confirmation.
 */
namespace Korvo.App;

using Korvo.Const;
using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Asks the player to confirm before the game closes.</summary>
public sealed class ExitLogic : IDisposable
{
    readonly UIMessenger _uiMessenger;

    public ExitLogic(UIMessenger uiMessenger)
    {
        _uiMessenger = uiMessenger;
        uiMessenger.Subscribe(EXIT_APPLICATION, AskToExit);
    }

    public void Dispose() => _uiMessenger.Unsubscribe(EXIT_APPLICATION, AskToExit);

    /// <summary>
    /// Device.Quit is passed as a callback and not called here; with a null onCancel, cancelling
    /// triggers no action of this class.
    /// </summary>
    void AskToExit(UIMessage message) =>
        DialogWindow.Instance.ShowDialog(
            MessagesConst.EXIT_TITLE,
            MessagesConst.EXIT_TEXT,
            Device.Quit,
            onCancel: null
        );
}
