namespace Korvo.Settings.Content;

/// <summary>The ids of products that the code offers directly.</summary>
public sealed class UniquePurchasesConfig
{
    public string LabirithBuyBloodPopupPurchaseID;
}
