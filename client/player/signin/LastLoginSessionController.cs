namespace Korvo.Social;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using static Korvo.Const.PlayerPrefsConst;
using static Korvo.Const.SocialConst;

/// <summary>
/// Notes down on the device how far the player has come with each way to sign in, so that the sign-in screen can tell
/// them apart.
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
        MoveOldRecord();
    }

    /// <summary>
    /// Older versions kept one record for all ways to sign in. Gives it to the way to which it belongs.
    /// </summary>
    void MoveOldRecord()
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
        _gameMessenger.Subscribe<PlayerDataUpdateSignal>(PlayerUpdated);
        _gameMessenger.Subscribe<PlayerLimitsUpdateSignal>(LimitsUpdated);
        _unitStorage.OnUnitsUpdated += UpdateLoginSessionData;
    }

    public void Dispose()
    {
        _gameMessenger.Unsubscribe<PlayerDataUpdateSignal>(PlayerUpdated);
        _gameMessenger.Unsubscribe<PlayerLimitsUpdateSignal>(LimitsUpdated);
        _unitStorage.OnUnitsUpdated -= UpdateLoginSessionData;
    }

    void PlayerUpdated(PlayerDataUpdateSignal signal) => UpdateLoginSessionData();

    void LimitsUpdated(PlayerLimitsUpdateSignal signal) => UpdateLoginSessionData();

    public void UpdateLoginSessionData()
    {
        string method = _playerPrefsController.GetString(LAST_AUTH_METHOD, "");
        if (_player.AccountInfo.IsDeletedAccount && method != "")
        {
            Save(method, 0, 0); // Nobody knows whether it will still be there next time.
            _playerPrefsController.SaveString(LAST_AUTH_METHOD, "");
            return;
        }
        if (method == "" || _playerLimits.BattleHeroLimit == 0 || !_player.IsInited.Value)
            return;
        if (_player.Houses.TownHall is not { } townHall)
            return; // No building is known until the configuration is.
        Save(method, townHall.Level.Value, _unitStorage.UnitsPowerForDeck);
    }

    /// <summary>Clears the guest's record: the next guest on this device is another player.</summary>
    public void ForgetGuest()
    {
        Save($"{CredentialType.DEVICE}", 0, 0);
        // If the last way stayed known, the sign-in would ask the new guest why he does not come that way, and news of
        // the old guest that still arrive would be noted down again.
        _playerPrefsController.SaveString(LAST_AUTH_METHOD, "");
    }

    void Save(string method, int level, int power)
    {
        // Each write goes to the disk, and the player's state comes often.
        if (_playerPrefsController.GetInt(method + CREDENTIAL_USER_LVL, 0) != level)
            _playerPrefsController.SaveInt(method + CREDENTIAL_USER_LVL, level);
        if (_playerPrefsController.GetInt(method + CREDENTIAL_USER_POWER, 0) != power)
            _playerPrefsController.SaveInt(method + CREDENTIAL_USER_POWER, power);
    }
}
