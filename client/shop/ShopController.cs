namespace Korvo.Game.Shop;

/// <summary>The one place through which the game buys anything. The web shop needs no preparation.</summary>
public sealed class ShopController
{
    /// <summary>The payments are ready; the text says what went wrong, and is empty when all is well.</summary>
    public event Action<string> OnInitComplete;

    public string ShopCurrency { get; private set; } = "USD";

    public void Init(PremiumStore product) => OnInitComplete?.Invoke("");
}
