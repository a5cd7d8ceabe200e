namespace Korvo.Settings.Content;

/// <summary>Purchases that the game itself offers by name.</summary>
public sealed class UniquePurchasesConfig
{
    public string LabirithBuyBloodPopupPurchaseID;
}
