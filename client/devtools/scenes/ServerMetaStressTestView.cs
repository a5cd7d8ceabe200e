/*
 * Polls the test's counters and the socket's ping in each frame and copies them to the labels when
 * they change. The buttons act on the test directly: two of them switch its sending flag, and
 * Restart gives it a new interval.
 */
namespace Korvo.DevTools;

using System.Globalization;
using Korvo.Engine;
using Korvo.Net;

/// <summary>Shows the progress of the stress test, and can pause it or change its interval.</summary>
public sealed class ServerMetaStressTestView : Component
{
    [Authored("test")]
    public ServerMetaStressTest TestController;

    [Authored("device")]
    public TextField DeviceIdField;

    [Authored("ping")]
    public Label PingField;

    [Authored("sent")]
    public Label LastSentMessageField;

    [Authored("heard")]
    public Label LastCallbackMessageField;

    [Authored("interval")]
    public TextField IntervalTimeField;

    WebSocketClient _webSocketClient;
    LoginData _loginData;
    (long Sent, long Heard, double Ping) _displayedValues = (-1, -1, -1);

    [Inject]
    void Construct([Id("MetaSocket")] WebSocketClient webSocketClient, LoginData loginData)
    {
        _webSocketClient = webSocketClient;
        _loginData = loginData;
    }

    protected override void Started() => IntervalTimeField.Text = $"{TestController.IntervalTime}";

    protected override void Frame()
    {
        // Restores the id in each frame, so that the tester cannot change the text.
        DeviceIdField.Text = _loginData.DeviceId;
        var now = (TestController.LastSentAction, TestController.LastCallbackAction, _webSocketClient.Ping);
        // The tuples are compared value by value, so a change in any of the three rewrites all the
        // labels.
        if (now == _displayedValues)
            return;
        _displayedValues = now;
        LastSentMessageField.Text = $"{now.LastSentAction}";
        LastCallbackMessageField.Text = $"{now.LastCallbackAction}";
        PingField.Text = $"{now.Ping:0.#}";
    }

    /// <summary>
    /// The timer keeps running, but its ticks do nothing and do not count as actions until sending
    /// is on again.
    /// </summary>
    public void StopSendMessages() => TestController.IsSentMessages = false;

    public void StartSendMessages() => TestController.IsSentMessages = true;

    public void Restart()
    {
        string text = IntervalTimeField.Text;
        // Only whole milliseconds are accepted. For an empty text or "1.5", the old timer simply
        // goes on.
        if (!int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int interval))
            return;
        TestController.IntervalTime = interval;
        // The running timer keeps the interval it was created with, so a new one is needed: 500
        // gives a tick every 0.5 seconds. The count of actions is not reset.
        TestController.RestartTimer();
    }
}
