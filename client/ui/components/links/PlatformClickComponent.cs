namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Net;
using Korvo.Settings;

/// <summary>
/// Base class of the buttons that open a page of the web platform. The address of the page is in the game's
/// configuration.
/// </summary>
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

    /// <summary>Opens the page. Does nothing until its address is known.</summary>
    public void OnClick()
    {
        if (_site.Host != null && _gameConfig.Value[UrlNameFromConfig] is { } page)
            Open(_site, $"{page}");
    }

    /// <param name="page">The configured page. Components that always open the start page ignore it.</param>
    protected abstract void Open(PlatformSite site, string page);
}
