namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.GrindBattles;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Receives the wins in each expedition, and shows a window for each new step of its rewards.</summary>
public sealed class GrindBattlesStatisticClientLogic(
    AsyncDeserialize deserialize,
    CampaignStorage campaignStorage,
    GrindBattlesStorage grindBattles,
    DynamicConfig config,
    RewardModel rewardModel,
    UIMessenger uiMessenger
) : IClientLogic
{
    /// <summary>Seconds to wait, so that the window does not cover the end of the battle.</summary>
    const int AutoBattleDelay = 2,
        BattleDelay = 4;

    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerBattleStatistic>(
            jsonObject,
            record =>
            {
                foreach (var win in campaignStorage.SetGrindStatistic(record))
                    ShowProgress(win);
                uiMessenger.Raise(UIEvents.UIEventsName.UPDATE_MISSION_SCREEN);
            }
        );

    void ShowProgress(GrindBattlesData.NewWin win)
    {
        var steps = config.GrindBattleProgressions.GetValueOrDefault(win.GrindId);
        if (steps?.Find(step => step.Requirements == win.WinCount) is not { } step)
            return;
        Clock.After(
            grindBattles.IsLastAutoBattle ? AutoBattleDelay : BattleDelay,
            () =>
                rewardModel.AddRewards(
                    new GrindProgressUpContainer { Icon = step.BigIcon },
                    step.Description,
                    isNeedCreateFlyItems: false
                )
        );
    }
}
