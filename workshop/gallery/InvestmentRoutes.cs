/*
 * Opens the details of the first investment by putting it in the cache and then sending the
 * message that shows the window.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Social;
using Korvo.UI;

sealed class InvestmentRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["InvestmentUpgradePopupNode"] = game =>
            {
                // The cache must be filled before the message goes out. An empty Investments makes
                // the index throw.
                game.GetService<CacheDataController>()
                    .AddCacheData(
                        UIConst.SELECTED_INVESTMENT_CAHCE_NAME,
                        game.GetService<InvestmentsController>().Investments[0]
                    );
                game.SendUiMessage("ShowInvestmentDetails");
            },
        };
}
