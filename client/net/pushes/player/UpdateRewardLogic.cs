/*
 * Converts a pushed reward and adds its content to RewardModel under a translated caption.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Rewards;
using Korvo.Logging;

/// <summary>Shows a reward that the server has granted without a request.</summary>
public sealed class UpdateRewardLogic(AsyncDeserialize deserialize, RewardModel rewardModel) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<RewardDto>(
            jsonObject,
            record =>
            {
                VantorLog.Log(LogCategory.REMOTE, "Reward updated");
                // The record's caption is a localization key, not finished text. The default key
                // replaces only null, so an empty caption is looked up as it is.
                string caption = Localization.Text(record.Caption ?? "reward_popup_view.resources_collected");
                rewardModel.AddRewards(record.RewardContainer, caption, isNeedCreateFlyItems: true);
            }
        );
}
