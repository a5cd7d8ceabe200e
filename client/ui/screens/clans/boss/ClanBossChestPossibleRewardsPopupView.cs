namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Shows the possible contents of the clan's chests. It closes when the chest is updated while the boss can be fought.
/// </summary>
public sealed class ClanBossChestPossibleRewardsPopupView : BaseWindow
{
    ClansStorage _clansStorage;

    [Inject]
    void Construct(ClansStorage clansStorage) => _clansStorage = clansStorage;

    public override void PrepareShow()
    {
        base.PrepareShow();
        Subscribe(UPDATE_CLAN_BOSS_CHEST, ChestUpdated);
    }

    void ChestUpdated()
    {
        if (_clansStorage.BossData.IsBossBattleAvailable)
            GameEventMessage.SendBack();
    }
}
