/*
 * Supplies a single card to ActivityStorage and raises OnSourceUpdated when ClansStorage reports
 * new boss data. The message's content is ignored, because the card reads the data itself.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Adds the clan boss to the list of activities.</summary>
public sealed class ClanBossActivitySource(
    ActivityStorage activityStorage,
    ClanBossActivity.Factory activityFactory,
    UIMessenger uiMessenger
) : IActivitySource, IInitializable, IDisposable
{
    ClanBossActivity _activity;

    public Action OnSourceUpdated { get; set; }

    public void Initialize()
    {
        activityStorage.RegisterActivitySource(this);
        // The card must exist before the update below, so that GetActivities returns this
        // instance.
        _activity = activityFactory.Create();
        OnSourceUpdated?.Invoke(); // Adds the card to the list.
        uiMessenger.Subscribe(UPDATE_CLAN_BOSS_CHEST, OnUpdateClanBossData);
    }

    public void Dispose() => uiMessenger.Unsubscribe(UPDATE_CLAN_BOSS_CHEST, OnUpdateClanBossData);

    /// <summary>
    /// Before Initialize has created the card, each call returns a new one that is not kept.
    /// </summary>
    public List<Activity> GetActivities() => [_activity ?? activityFactory.Create()];

    void OnUpdateClanBossData(UIMessage message) => OnSourceUpdated?.Invoke();
}
