namespace Korvo.Remote;

/// <summary>Checks that the player can get a product, before he pays real money for it.</summary>
public sealed class TransactionRequestModel : RemoteRequest
{
    public string StoreKey;

    /// <summary>The id of the running offer, if the product belongs to one.</summary>
    public string Uuid;
    public bool IsOffer;
}

/// <summary>Registers a payment on the server before the store charges the player.</summary>
public sealed class OpenTransactionModel : IdFirstRequest
{
    public string StoreType;
    public string ItemType;
    public string ItemId;
    public string SteamId;
    public string ItemName;
}

/// <summary>Reports that the player has paid in the store.</summary>
public sealed class ProcessTransactionModel : IdFirstRequest
{
    public string TransactionId;
}

/// <summary>Reports that a payment was cancelled.</summary>
public sealed class CancelTransactionModel : IdFirstRequest
{
    public string TransactionId;
}
