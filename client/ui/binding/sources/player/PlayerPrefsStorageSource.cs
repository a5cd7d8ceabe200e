namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"PlayerPrefsStorage": what this device remembers of the last login.</summary>
public sealed class PlayerPrefsStorageSource(PlayerPrefsStorage playerPrefsStorage)
    : DataSource<PlayerPrefsStorage>(playerPrefsStorage);
