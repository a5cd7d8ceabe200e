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
    PlatformSite _site;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig, PlatformSite site)
    {
        _gameConfig = gameConfig;
        _site = site;
    }

    /// <summary>Does nothing until everything that the address takes is known.</summary>
    public void OnClick()
    {
        if (_site.Host != null && _gameConfig.Value[UrlNameFromConfig] is { } page)
            Open(_site, $"{page}");
    }

    protected abstract void Open(PlatformSite site, string page);
}
