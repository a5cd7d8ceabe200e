namespace Korvo.UI.Widgets.System;

using global::System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings;

/// <summary>
/// Shows the client's version while the game starts. As soon as the player's id is known, it replaces the version. The
/// player can include them when he reports a bug.
/// </summary>
public sealed class PlayerInfo : Component
{
    /// <summary>Static, so that the id can still be shown during a restart, when there is no player.</summary>
    static string _id = "";

    [Authored("label")]
    Label _text;
    Player _player;
    SpecialReactiveProperty<GameConfig> _gameConfig;
    string _ver = "";

    [Inject]
    void Construct(Player player, SpecialReactiveProperty<GameConfig> gameConfig)
    {
        _player = player;
        _gameConfig = gameConfig;
    }

    protected override void Created()
    {
        // Both call back at once if they are known. SetID removes the version, so it comes first. A label that is
        // created later therefore shows both.
        _player.IsInited.Subscribe(SetID);
        _gameConfig.Subscribe(SetVer);
    }

    protected override void Destroyed()
    {
        _player?.IsInited.Unsubscribe(SetID);
        _gameConfig?.Unsubscribe(SetVer);
    }

    void SetID(bool initialized)
    {
        if (!initialized)
            return;
        _id = _player.ID.ToString(CultureInfo.InvariantCulture);
        _ver = ""; // The side menu shows it from now on.
        TextUpdate();
    }

    void SetVer(GameConfig config)
    {
        if (config == null)
            return;
        _ver = $"v.{config.CurrentVersion}({config.VersionCode})";
        TextUpdate();
    }

    void TextUpdate() => _text.Text = $"{_id} {_ver}";
}
