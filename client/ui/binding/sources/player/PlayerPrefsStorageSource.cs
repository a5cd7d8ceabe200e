namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "PlayerPrefsStorage": what this device has stored about the last login.</summary>
public sealed class PlayerPrefsStorageSource(PlayerPrefsStorage playerPrefsStorage)
    : DataSource<PlayerPrefsStorage>(playerPrefsStorage);
