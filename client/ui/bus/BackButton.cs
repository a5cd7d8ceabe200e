namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Asks the windows when the player presses Escape; if none of them uses the press, the navigation goes back.
/// </summary>
public sealed class BackButton : ITickable, IDisposable
{
    public enum InputMode
    {
        None,
        KeyCode,
    }

    /// <summary>
    /// Whether the key is heard while anything can be pressed; buttons that mean the same always are.
    /// </summary>
    public InputMode Mode { get; set; } = InputMode.KeyCode;

    // Where nobody makes windows, there is nothing to go back from.
    bool _isHandled = true;

    public BackButton() => Channel.Add<BackButtonAnswerMessage>(OnAnswer);

    public void Dispose() => Channel.Remove<BackButtonAnswerMessage>(OnAnswer);

    void OnAnswer(BackButtonAnswerMessage answer) => _isHandled = answer.IsBackButtonHandledByView;

    public void Tick()
    {
        if (Mode == InputMode.KeyCode && UiInput.Enabled && Device.KeyDown(Key.Escape))
            Press(nameof(Key.Escape));
    }

    public void Press(string source)
    {
        VantorLog.PrecreatedLogs.SendBackButtonClickLog(source);
        _isHandled = true;
        Channel.Send(new BackButtonMessage());
        VantorLog.PrecreatedLogs.SendBackButtonAnswerLog(_isHandled);
        if (!_isHandled)
            GameEventMessage.SendBack();
    }
}
