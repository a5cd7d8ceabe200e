namespace Korvo.Game.Shop;

using Korvo.Core;
using Korvo.ErrorService;
using Korvo.Game.Rewards;
using Korvo.Remote;

/// <summary>The one place through which the game buys anything. The web shop needs no preparation.</summary>
public sealed class ShopController(RewardModel rewardModel)
{
    /// <summary>The payments are ready; the text says what went wrong, and is empty when all is well.</summary>
    public event Action<string> OnInitComplete;

    public string ShopCurrency { get; private set; } = "USD";

    public void Init(PremiumStore product) => OnInitComplete?.Invoke("");

    /// <summary>The server has delivered what was bought, or tells why not.</summary>
    public void PurchaseComplete(PurchaseResponseDto response)
    {
        if (response.Error != ServerError.OK) Error.ShowError(response.Error);
        else if (response.RewardContainer != null)
            rewardModel.AddRewards(response.RewardContainer, Localization.Text("shop_screen.successful_purchase"), isNeedCreateFlyItems: false);
    }
}
