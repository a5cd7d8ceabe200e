namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>Opens a web page whose address is in the game's configuration.</summary>
[Unused]
public sealed class UiOpenUrlComponent : Component
{
    [Authored("page")]
    string urlNameFromConfig;
    SpecialReactiveProperty<GameConfig> _gameConfig;

    [Inject]
    void Construct(SpecialReactiveProperty<GameConfig> gameConfig) => _gameConfig = gameConfig;

    public void OnClick()
    {
        if (_gameConfig.Value is not { } config)
            return;
        if (config[urlNameFromConfig] is { } address)
            Device.OpenUrl(address.ToString());
        // The tap is reported even if the configuration has no such address.
        VantorLog.PrecreatedLogs.SendSiteOpen();
    }
}
