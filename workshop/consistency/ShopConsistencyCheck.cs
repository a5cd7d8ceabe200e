/*
 * Describes each current offer, then adds one sentence about premium, which is present even when
 * there are no offers. Offers come from the shop storage on the client and from the account on the
 * server. Shared formatters keep the wording equal, and end times are printed as raw numbers, so
 * both sides must use the same unit.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.LocalServer;

/// <summary>Checks that client and server agree on the current offers, the type of premium, and its end.</summary>
sealed class ShopConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) =>
        [
            .. Engine
                .Game.GlobalContainer.Resolve<ShopStorage>()
                .Offers.Select(offer => DescribeOffer(offer.SKU, offer.Uid, offer.EndTime)),
            DescribePremium(
                player.AccountInfo.IsPremium.Value,
                player.AccountInfo.IsSuperPremium.Value,
                player.AccountInfo.PremiumExpireTime
            ),
        ];

    public IEnumerable<string> DescribeServerState(Account account) =>
        [
            .. account.Shop.Offers.Select(offer => DescribeOffer(offer.Id, offer.Uid, offer.EndTime)),
            DescribePremium(account.Info.IsPremium, account.Info.IsPremiumSuper, account.Info.PremiumEnd),
        ];

    static string DescribeOffer(string id, string uid, long end) => $"the offer {id} ({uid}) until {end}";

    /// <summary>
    /// Super premium wins whatever the plain flag says: false and true give "super premium". The
    /// end is printed in each case, so a differing end shows even without premium.
    /// </summary>
    static string DescribePremium(bool isPremium, bool isSuper, long end)
    {
        string plain = isPremium ? "premium" : "no premium";
        return $"{(isSuper ? "super premium" : plain)} until {end}";
    }
}
