/*
 * Shows the investment window for the first investment, which it hands over through the cache and
 * not in the message.
 */
namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Social;
using Korvo.UI;

sealed class InvestmentWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways =>
        new()
        {
            ["InvestmentUpgradePopupNode"] = game =>
            {
                // The selection has to be in the cache before the message is sent, and Investments
                // must hold at least one entry.
                game.Get<CacheDataController>()
                    .AddCacheData(
                        UIConst.SELECTED_INVESTMENT_CAHCE_NAME,
                        game.Get<InvestmentsController>().Investments[0]
                    );
                game.Send("ShowInvestmentDetails");
            },
        };
}
