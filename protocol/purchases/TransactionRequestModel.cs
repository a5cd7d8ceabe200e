namespace Korvo.Remote;

/// <summary>Asks whether a purchase for real money may go on to the store.</summary>
public sealed class TransactionRequestModel : RemoteRequest
{
    public string StoreKey;

    /// <summary>Which offer is bought, when it is one.</summary>
    public string Uuid;
    public bool IsOffer;
}

/// <summary>Opens an entry in the server's journal before the store is asked to charge.</summary>
public sealed class OpenTransactionModel : IdFirstRequest
{
    public string StoreType;
    public string ItemType;
    public string ItemId;
    public string SteamId;
    public string ItemName;
}

/// <summary>Reports that the store has been paid.</summary>
public sealed class ProcessTransactionModel : IdFirstRequest
{
    public string TransactionId;
}

/// <summary>Reports that a payment was given up.</summary>
public sealed class CancelTransactionModel : IdFirstRequest
{
    public string TransactionId;
}
