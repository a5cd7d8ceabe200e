namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Settings;

/// <summary>A mark over the screens while the server answers slowly.</summary>
public sealed class ConnectionStatusWidget : Component
{
    [Authored("mark")]
    SceneObject _statusObject;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    WebSocketClient _webSocketClient;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig, [Id("MetaSocket")] WebSocketClient webSocketClient)
    {
        _gameConfig = gameConfig;
        _webSocketClient = webSocketClient;
    }

    protected override void Created()
    {
        SetBadConnectionVisibility(false);
        _webSocketClient.PingUpdated += OnPing;
    }

    protected override void Destroyed()
    {
        if (_webSocketClient)
            _webSocketClient.PingUpdated -= OnPing;
    }

    void OnPing(double milliseconds) =>
        SetBadConnectionVisibility(
            _gameConfig.Value is { PingAttentionThreshold: > 0 and var most } && milliseconds > most
        );

    public void SetBadConnectionVisibility(bool isBadPing) => _statusObject.SetActive(isBadPing);
}
