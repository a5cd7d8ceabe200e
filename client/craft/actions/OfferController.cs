namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.Rewards;

/// <summary>Puts the offers that come with crafts before the player, one at a time.</summary>
public sealed class OfferController(RewardModel rewardModel, OfferStorage offerStorage)
{
    public void UpdateOfferList() => offerStorage.ProcessOffers();

    public void AddOfferToRewardModel()
    {
        offerStorage.ProcessOffers();
        if (offerStorage.ActiveOffer is [var offer, ..])
            rewardModel.AddRewards(new CraftOfferRewardContainer(offer), Localization.Text("reward_popup_view.ladder_season_reward_collected"), true);
    }
}
