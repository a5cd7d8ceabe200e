/*
 * Compares the standing offers by id, uid and end time, and the premium in one sentence of its
 * own.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.LocalServer;

/// <summary>Which offers stand, and how long both kinds of premium last.</summary>
sealed class ShopAgreement : IAgreement
{
    /// <summary>
    /// The offers come from the shop storage of the running game, not from the player passed in.
    /// </summary>
    public IEnumerable<string> Known(Player player) =>
        [
            .. Engine
                .Game.Project.Resolve<ShopStorage>()
                .Offers.Select(offer => Offer(offer.SKU, offer.Uid, offer.EndTime)),
            Premium(
                player.AccountInfo.IsPremium.Value,
                player.AccountInfo.IsSuperPremium.Value,
                player.AccountInfo.PremiumExpireTime
            ),
        ];

    public IEnumerable<string> Real(Account account) =>
        [
            .. account.Shop.Offers.Select(offer => Offer(offer.Id, offer.Uid, offer.EndTime)),
            Premium(account.Info.IsPremium, account.Info.IsPremiumSuper, account.Info.PremiumEnd),
        ];

    static string Offer(string id, string uid, long end) => $"the offer {id} ({uid}) until {end}";

    /// <summary>
    /// Super premium hides the plain one: with both flags set, or only the super flag, the text is
    /// "super premium". The end time is compared even without any premium, so both sides must hold
    /// the same number then too.
    /// </summary>
    static string Premium(bool isPremium, bool isSuper, long end)
    {
        string plain = isPremium ? "premium" : "no premium";
        return $"{(isSuper ? "super premium" : plain)} until {end}";
    }
}
