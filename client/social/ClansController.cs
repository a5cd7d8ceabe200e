/*
 * Asks the server for the clan chest and passes the loot in its reply to the reward model under a
 * translated title. The reward is added only if the reply is free of errors and carries chest
 * loot.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.ErrorService;
using Korvo.Game.Rewards;
using Korvo.Net;
using Korvo.Remote;

/// <summary>Turns what the player does in his clan into requests.</summary>
public sealed class ClansController(RemoteCommunication remoteCommunication, RewardModel rewardModel)
{
    public void CollectChestReward() => remoteCommunication.InvokeEvent(RemoteEventName.clan_collect_chest, new SimpleStringDto(), reply =>
    {
        if (reply.Error != ServerError.OK || reply is not ClanChestLootModel loot) Error.ShowError(reply.Error);
        else rewardModel.AddRewards(new SimpleRewardContainer { Reward = loot.ClanChestLoot }, "clan_chest.title".Translate(), isNeedCreateFlyItems: true);
    });
}
