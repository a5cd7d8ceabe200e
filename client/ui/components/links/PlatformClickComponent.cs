namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Settings;

/// <summary>A button that leads to the web platform, to the page that the game's configuration names.</summary>
public abstract class PlatformClickComponent : Component
{
    [Authored("page")]
    string UrlNameFromConfig;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    HostController _hostController;
    MetaServerToken _metaServerToken;

    [Inject]
    void Construct(
        SpecialReactiveProperty<GameConfig> gameConfig,
        HostController hostController,
        MetaServerToken metaServerToken
    )
    {
        _gameConfig = gameConfig;
        _hostController = hostController;
        _metaServerToken = metaServerToken;
    }

    /// <summary>Does nothing until everything that the address takes is known.</summary>
    public void OnClick()
    {
        if (
            _gameConfig.Value is { } config
            && _hostController.CurrentConnectData is { Host: not null } connection
            && config[UrlNameFromConfig] is { } page
        )
            Open(config, connection, _metaServerToken.Token, $"{page}");
    }

    protected abstract void Open(GameConfig config, ConnectData connection, string token, string page);
}
