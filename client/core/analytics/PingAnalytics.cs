/*
 * Collects every latency that the injected socket reports, and sends their median with the region
 * of the current host every 30 seconds.
 */
namespace Korvo.Core.Analytics;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;

/// <summary>Reports the median latency of the game server.</summary>
public sealed class PingAnalytics : Component
{
    const float TIME_INTERVAL = 30;

    readonly Median _pingValues = new();
    WebSocketClient _webSocketClient;
    HostController _hostController;

    [Inject]
    void Construct([Id("MetaSocket")] WebSocketClient webSocketClient, HostController hostController)
    {
        _webSocketClient = webSocketClient;
        _hostController = hostController;
    }

    protected override void Started()
    {
        Clock.Every(TIME_INTERVAL, Send, this, unscaled: true);
        _webSocketClient.PingUpdated += _pingValues.Add;
    }

    protected override void Destroyed()
    {
        // The socket may already be gone when this component is destroyed.
        if (_webSocketClient)
            _webSocketClient.PingUpdated -= _pingValues.Add;
    }

    void Send()
    {
        // The connection is checked before TakeMedian, because that call clears the samples.
        // Without a connection they stay for a later report.
        if (_pingValues.Count > 0 && _hostController.CurrentConnectData is { } connection)
            VantorLog.PrecreatedLogs.SendPing(_pingValues.TakeMedian(), connection.Region.Value);
    }
}
