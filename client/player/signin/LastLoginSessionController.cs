namespace Korvo.Social;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using static Korvo.Const.PlayerPrefsConst;
using static Korvo.Const.SocialConst;

/// <summary>
/// Stores the player's progress on the device, separately for each sign-in method: the level of the town hall, and the
/// power of the squad. The sign-in screen shows it, so that the player finds the right account.
/// </summary>
public sealed class LastLoginSessionController : IInitializable, IDisposable
{
    readonly Player _player;
    readonly GameMessenger _gameMessenger;
    readonly IPrefsStorageController _playerPrefsController;
    readonly UnitStorage _unitStorage;
    readonly PlayerLimits _playerLimits;

    public LastLoginSessionController(
        Player player,
        GameMessenger gameMessenger,
        IPrefsStorageController playerPrefs,
        UnitStorage unitStorage,
        PlayerLimits playerLimits
    )
    {
        _player = player;
        _gameMessenger = gameMessenger;
        _playerPrefsController = playerPrefs;
        _unitStorage = unitStorage;
        _playerLimits = playerLimits;
        MoveRecordOfOlderVersions();
    }

    /// <summary>
    /// Moves the record of older versions, which had a single one for all sign-in methods, to the method that was used
    /// last.
    /// </summary>
    void MoveRecordOfOlderVersions()
    {
        string method = _playerPrefsController.GetString(LAST_AUTH_METHOD, "");
        int level = _playerPrefsController.GetInt(LAST_SESSION_USER_LVL, 0);
        int power = _playerPrefsController.GetInt(LAST_SESSION_USER_POWER, 0);
        if (method == "" || level == 0 || power == 0)
            return;
        Save(method, level, power);
        _playerPrefsController.SaveInt(LAST_SESSION_USER_LVL, 0);
        _playerPrefsController.SaveInt(LAST_SESSION_USER_POWER, 0);
    }

    public void Initialize()
    {
        _gameMessenger.Subscribe<PlayerDataUpdateSignal>(OnPlayerUpdated);
        _gameMessenger.Subscribe<PlayerLimitsUpdateSignal>(OnLimitsUpdated);
        _unitStorage.OnUnitsUpdated += UpdateLoginSessionData;
    }

    public void Dispose()
    {
        _gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(OnPlayerUpdated);
        _gameMessenger.Unsubscribe<PlayerLimitsUpdateSignal>(OnLimitsUpdated);
        _unitStorage.OnUnitsUpdated -= UpdateLoginSessionData;
    }

    void OnPlayerUpdated(PlayerDataUpdateSignal signal) => UpdateLoginSessionData();

    void OnLimitsUpdated(PlayerLimitsUpdateSignal signal) => UpdateLoginSessionData();

    public void UpdateLoginSessionData()
    {
        string method = _playerPrefsController.GetString(LAST_AUTH_METHOD, "");
        // Until the server has sent the limits, they are 0, and so is the power of the squad.
        bool areLimitsKnown = _playerLimits.BattleHeroLimit != 0;
        if (method == "" || !areLimitsKnown || !_player.IsInited.Value)
            return;
        if (_player.Houses.TownHall is not { } townHall)
            return; // The buildings are missing until the config is loaded.

        Save(method, townHall.Level.Value, _unitStorage.UnitsPowerForDeck);
    }

    /// <summary>Clears the guest's record, because the next guest on this device is another player.</summary>
    public void ClearGuestRecord()
    {
        Save($"{CredentialType.DEVICE}", level: 0, power: 0);
        // Otherwise, late updates of the old guest would be saved again, and the sign-in screen could warn the new
        // guest that there is another account.
        _playerPrefsController.SaveString(LAST_AUTH_METHOD, "");
    }

    void Save(string method, int level, int power)
    {
        // Only saves changed values, because this is called often, and each call of SaveInt writes to the disk.
        if (_playerPrefsController.GetInt(method + CREDENTIAL_USER_LVL, 0) != level)
            _playerPrefsController.SaveInt(method + CREDENTIAL_USER_LVL, level);
        if (_playerPrefsController.GetInt(method + CREDENTIAL_USER_POWER, 0) != power)
            _playerPrefsController.SaveInt(method + CREDENTIAL_USER_POWER, power);
    }
}
