/*
 * Checks both sockets every frame and shows the mark if at least one is connected with a ping
 * above the threshold in the game config.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Settings;

/// <summary>Shows a warning icon while a server answers slowly or not at all.</summary>
public sealed class ConnectionStatusWidget : Component
{
    [Authored("mark")]
    SceneObject _statusObject;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    WebSocketClient _webSocketClient;
    WebSocketClient _battleClient;

    [Inject]
    void Construct(
        SpecialReactiveProperty<GameConfig> gameConfig,
        [Id("MetaSocket")] WebSocketClient webSocketClient,
        [Id("BattleSocket")] WebSocketClient battleClient
    )
    {
        _gameConfig = gameConfig;
        _webSocketClient = webSocketClient;
        _battleClient = battleClient;
    }

    protected override void Created() => SetBadConnectionVisibility(false);

    protected override void Frame() => SetBadConnectionVisibility(IsSlow(_webSocketClient) || IsSlow(_battleClient));

    bool IsSlow(WebSocketClient client)
    {
        // A missing config or threshold counts as 0, which turns the warning off. With a threshold
        // of 300, a ping of 300 is still fine and 301 shows the mark.
        double maxPing = _gameConfig.Value?.PingAttentionThreshold ?? 0;
        return client.IsConnected && maxPing > 0 && client.Ping > maxPing;
    }

    /// <summary>
    /// Frame calls this again every frame, so a value set from outside lasts only until then.
    /// </summary>
    public void SetBadConnectionVisibility(bool isBadPing) => _statusObject.SetActive(isBadPing);
}
