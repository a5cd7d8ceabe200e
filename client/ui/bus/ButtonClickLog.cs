namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Logs each click on a button: the button, its window, and the events that it sends to the navigation.
/// </summary>
public sealed class ButtonClickLog : IDisposable
{
    public ButtonClickLog() => Channel.AddHandler<ButtonClickMessage>(LogClick);

    public void Dispose() => Channel.RemoveHandler<ButtonClickMessage>(LogClick);

    static void LogClick(ButtonClickMessage click) =>
        VantorLog.PrecreatedLogs.SendButtonClickLog(
            click.Button.Object.GetComponentInParent<View>()?.ViewName,
            string.Join(";", click.Button.ClickEvents),
            click.Button.Name
        );
}
