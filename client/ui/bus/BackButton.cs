namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Handles the Escape key and the back buttons. The windows get each press first. If none of them uses it, the
/// navigation goes back.
/// </summary>
public sealed class BackButton : ITickable, IDisposable
{
    public enum InputMode
    {
        None,
        KeyCode,
    }

    /// <summary>
    /// Whether the Escape key works. The back buttons on the screen call <see cref="Press"/> and always work.
    /// </summary>
    public InputMode Mode { get; set; } = InputMode.KeyCode;

    /// <summary>Whether a window has used the last press.</summary>
    bool _isHandled = true;

    public BackButton() => Channel.AddHandler<BackButtonAnswerMessage>(OnAnswer);

    public void Dispose() => Channel.RemoveHandler<BackButtonAnswerMessage>(OnAnswer);

    void OnAnswer(BackButtonAnswerMessage answer) => _isHandled = answer.IsBackButtonHandledByView;

    public void Tick()
    {
        if (Mode == InputMode.KeyCode && UiInput.Enabled && PlayerInput.WasKeyPressed(Key.Escape))
            Press(nameof(Key.Escape));
    }

    public void Press(string source)
    {
        VantorLog.PrecreatedLogs.SendBackButtonClickLog(source);

        // OnAnswer receives the answer while the message is sent. If there is no ViewCreator to answer, there are no
        // windows either, and so nothing to go back from.
        _isHandled = true;
        Channel.Send(new BackButtonMessage());
        VantorLog.PrecreatedLogs.SendBackButtonAnswerLog(_isHandled);
        if (!_isHandled)
            GameEventMessage.SendBack();
    }
}
