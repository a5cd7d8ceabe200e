namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Settings;

/// <summary>A text with links, of which those to the game's own site find the player signed in.</summary>
public sealed class MailUrlRedirectClickComponent : UrlTextClickComponent
{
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

    public override void OpenLink(string link)
    {
        if (
            _gameConfig.Value is not { } config
            || _hostController.CurrentConnectData is not { Host.PlatformHost: { } site } connection
        )
            return;
        bool isOwn =
            Uri.TryCreate(link, UriKind.Absolute, out var page)
            && Uri.TryCreate(Uri.UnescapeDataString(site), UriKind.Absolute, out var home)
            && (page.Scheme, page.Authority, page.UserInfo) == (home.Scheme, home.Authority, "");
        base.OpenLink(
            isOwn
                ? PlatformLink.Make(connection, _metaServerToken.Token, page.PathAndQuery, config)
                : PlatformLink.Complete(link, connection, _metaServerToken.Token, config)
        );
    }
}
