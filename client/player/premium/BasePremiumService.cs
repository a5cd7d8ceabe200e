namespace Korvo.Game.Player;

using Korvo.App;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>The services that the reminders for premium and super premium share.</summary>
public sealed class PremiumServiceContext(
    PlayerAccountInfo accountInfo,
    UIMessenger uiMessenger,
    IPrefsStorageController prefs,
    AccountInfoStorage accountInfoStorage,
    CacheDataController cache,
    Lazy<Player> player,
    MainScreenPopupService popups,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    SpecialReactiveProperty<PremiumPromoCheckpointsGroupsConfig> groups
)
{
    public PlayerAccountInfo AccountInfo => accountInfo;
    public UIMessenger Messenger => uiMessenger;
    public IPrefsStorageController Prefs => prefs;
    public AccountInfoStorage AccountStorage => accountInfoStorage;
    public CacheDataController Cache => cache;
    public Player Player => player.Value;
    public MainScreenPopupService Popups => popups;
    public PremiumPromoCheckpointsConfig Checkpoints => clientConfigs.Value.PremiumPromoCheckpointsConfig;
    public PremiumPromoCheckpointsGroupsConfig Groups => groups.Value;
}

/// <summary>A reminder: a time before or after the end of premium, and whether the reminder was shown.</summary>
public sealed class PremiumCheckpointInfo : IComparable<PremiumCheckpointInfo>
{
    public PremiumPromoCheckpointConfig Config;
    public bool IsPassed;

    public int CompareTo(PremiumCheckpointInfo other) => Config.CompareTo(other.Config);
}

/// <summary>
/// Reminds the player to renew premium or super premium. The times of the reminders depend on the duration of the last
/// purchase. The account stores which reminders were shown.
/// </summary>
public abstract class BasePremiumService(PremiumServiceContext context)
    : IPopupServiceSource,
        IInitializable,
        IDisposable
{
    protected readonly PremiumServiceContext _context = context;

    /// <summary>The reminders, sorted by time. Empty until a purchase is known.</summary>
    protected List<PremiumCheckpointInfo> _checkpointsInfo = [];
    IDisposable _subscription;

    public abstract int Order { get; }

    /// <summary>Raised when the last purchase has changed, also at the login.</summary>
    protected abstract string UpdateMessage { get; }

    /// <summary>The message that opens the popup.</summary>
    protected abstract string PromoMessage { get; }

    /// <summary>The key of the reminders in the account, which are stored as "id:True;id:False;".</summary>
    protected abstract string CheckpointsKey { get; }

    /// <summary>The preference with the duration for which the reminders were created.</summary>
    protected abstract string DurationPref { get; }

    /// <summary>The preference that is 1 after the popup was opened for the first time.</summary>
    protected abstract string ShowedPref { get; }

    /// <summary>The cache with the reminder that the popup shows.</summary>
    protected abstract string CacheName { get; }

    /// <summary>The duration of the last purchase, in hours.</summary>
    protected abstract int Duration { get; }

    /// <summary>Negative after the end.</summary>
    protected abstract int HoursLeft { get; }

    /// <summary>Returns the ids of the reminders for a duration; null if there are none.</summary>
    protected abstract List<string> GetCheckpoints(int duration);

    public void Initialize()
    {
        _context.Popups.AddService(this);
        _subscription = _context.Messenger.Subscribe(UpdateMessage, _ => UpdateCheckpoints());
    }

    public void Dispose() => _subscription?.Dispose();

    protected bool IsAnyDue =>
        _checkpointsInfo.Exists(checkpoint => !checkpoint.IsPassed && IsReached(checkpoint.Config));

    // Reminders before the end have negative hours.
    bool IsReached(PremiumPromoCheckpointConfig checkpoint) => -HoursLeft >= checkpoint.HoursFromExpiration;

    public abstract bool IsNeedShowPopup();

    public void OpenPopup()
    {
        // Stays null if premium is advertised for the first time, without a reminder.
        PremiumPromoCheckpointConfig lastReminder = null;
        foreach (var checkpoint in _checkpointsInfo)
        {
            if (!IsReached(checkpoint.Config))
                continue;
            checkpoint.IsPassed = true;
            lastReminder = checkpoint.Config;
        }

        _context.Cache.AddCacheData(CacheName, lastReminder);
        SaveCheckpoints();
        _context.Prefs.SaveInt(ShowedPref, 1);
        _context.Messenger.Raise(PromoMessage);
    }

    /// <summary>
    /// Loads the stored reminders. If the player has bought another duration or uses another device, replaces them with
    /// new ones. New reminders that are already due count as shown.
    /// </summary>
    void UpdateCheckpoints()
    {
        _checkpointsInfo = LoadCheckpoints();
        if (_checkpointsInfo.Count > 0 && Duration == _context.Prefs.GetInt(DurationPref))
        {
            // If the player has bought the same duration again, the reminders will be shown again at their time.
            foreach (var checkpoint in _checkpointsInfo)
                if (!IsReached(checkpoint.Config))
                    checkpoint.IsPassed = false;
            SaveCheckpoints();
            return;
        }
        _checkpointsInfo =
        [
            .. (GetCheckpoints(Duration) ?? [])
                .Select(FindCheckpoint)
                .Where(found => found != null)
                .Select(found => new PremiumCheckpointInfo { Config = found, IsPassed = IsReached(found) }),
        ];
        _checkpointsInfo.Sort();
        SaveCheckpoints();
        _context.Prefs.SaveInt(DurationPref, Duration);
    }

    List<PremiumCheckpointInfo> LoadCheckpoints()
    {
        string stored = _context.AccountStorage.GetValue(CheckpointsKey, "") ?? "";
        var known = stored
            .Split(';', StringSplitOptions.RemoveEmptyEntries)
            .Select(part => part.Split(':'))
            .Select(part => new PremiumCheckpointInfo
            {
                Config = FindCheckpoint(part[0]),
                IsPassed = part.ElementAtOrDefault(1) == "True",
            })
            .Where(checkpoint => checkpoint.Config != null)
            .ToList();
        known.Sort();
        return known;
    }

    /// <summary>If there are no reminders, the account keeps those that it has stored.</summary>
    void SaveCheckpoints()
    {
        if (_checkpointsInfo.Count == 0)
            return;
        string text = string.Concat(
            _checkpointsInfo.Select(checkpoint => $"{checkpoint.Config.Id}:{checkpoint.IsPassed};")
        );
        _context.AccountStorage.SetValue(CheckpointsKey, text, ignoreIfEquals: true);
    }

    PremiumPromoCheckpointConfig FindCheckpoint(string id) =>
        _context.Checkpoints.FindCheckPointById(id, out var found) ? found : null;
}
