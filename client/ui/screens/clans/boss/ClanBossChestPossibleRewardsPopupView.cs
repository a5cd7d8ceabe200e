namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>What the clan's chests may hold. It makes way when the boss can be fought.</summary>
public sealed class ClanBossChestPossibleRewardsPopupView : BaseWindow
{
    ClansStorage _clansStorage;
    bool _couldFight;

    [Inject] void Construct(ClansStorage clansStorage) => _clansStorage = clansStorage;

    public override void PrepareShow()
    {
        base.PrepareShow();
        _couldFight = _clansStorage.BossData.IsBossBattleAvailable;
        _uiMessenger.Subscribe(UPDATE_CLAN_BOSS_CHEST, ChestUpdated);
    }

    protected override void PrepareHide()
    {
        _uiMessenger.Unsubscribe(UPDATE_CLAN_BOSS_CHEST, ChestUpdated);
        base.PrepareHide();
    }

    protected override void Destroyed()
    {
        _uiMessenger.Unsubscribe(UPDATE_CLAN_BOSS_CHEST, ChestUpdated);
        base.Destroyed();
    }

    void ChestUpdated(UIMessage message)
    {
        // Clanmates wound the boss all the time; only a new one is worth leaving for.
        if (!_couldFight && _clansStorage.BossData.IsBossBattleAvailable) GameEventMessage.SendBack();
    }
}
