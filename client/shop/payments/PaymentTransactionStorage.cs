namespace Korvo.Payment;

using Korvo.App;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Newtonsoft.Json;

/// <summary>
/// The unfinished payments. A transaction is opened on the server before a store charges the player, and closed when
/// the payment has ended. They are stored on the device, because the server or an app store may report the end of a
/// payment after the game was restarted.
/// </summary>
public sealed class PaymentTransactionStorage(
    IPrefsStorageController prefsStorageController,
    RemoteCommunication remoteCommunication
) : IInitializable
{
    const string PrefsName = "TransactionStorage";

    /// <summary>The unfinished payments by transaction id, the newest last.</summary>
    OrderedDictionary<string, PaymentTransactionData> _paymentTransactions = [];

    public void Initialize()
    {
        string stored = prefsStorageController.GetString(PrefsName, "");
        if (string.IsNullOrEmpty(stored))
            return;
        Log("Transactions read data: " + stored);
        try
        {
            _paymentTransactions = Json.Read<OrderedDictionary<string, PaymentTransactionData>>(stored) ?? [];
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.PAYMENT, "The saved transactions could not be read: " + e.Message);
        }
    }

    /// <param name="sku">The key in the app store, by which <see cref="FindTransaction"/> finds the payment.</param>
    /// <param name="offerUuid">Null or empty, except for offers. The server identifies an offer only by this id.</param>
    /// <param name="onSuccess">Receives the transaction id.</param>
    public void OpenPaymentTransaction(
        string storeType,
        string itemType,
        string itemId,
        string sku,
        string offerUuid,
        string steamId,
        string itemName,
        Action<string> onSuccess,
        Action<string> onFail
    )
    {
        string description = string.Join(", ", storeType, itemType, itemId, sku, offerUuid);
        Log("Try to open transaction for: " + description);
        var request = new OpenTransactionModel
        {
            StoreType = storeType,
            ItemType = itemType,
            ItemId = string.IsNullOrEmpty(offerUuid) ? itemId : offerUuid,
            SteamId = steamId,
            ItemName = itemName,
        };
        remoteCommunication.InvokeEvent(
            RemoteEventName.open_transaction,
            request,
            reply =>
            {
                if (reply is not SimpleStringModel { Error: ServerError.OK, Data: { } id })
                {
                    VantorLog.LogError(LogCategory.PAYMENT, "Open transaction error: " + reply.Error);
                    onFail(reply.Error);
                    return;
                }

                Log($"Transaction {id} opened for: {description}");
                _paymentTransactions[id] = new() { StoreProductId = sku, IsWaitingForPayment = true };
                Log($"Save new transaction: {id}: {itemId}");
                Save();
                onSuccess(id);
            }
        );
    }

    public void CancelTransaction(string transactionId)
    {
        remoteCommunication.InvokeEvent(
            RemoteEventName.cancel_transaction,
            new CancelTransactionModel { TransactionId = transactionId }
        );
        CloseTransaction(transactionId, "cancel");
    }

    /// <param name="status">The result of the payment, which is only written to the log.</param>
    public void CloseTransaction(string transactionId, string status)
    {
        if (string.IsNullOrEmpty(transactionId))
        {
            Log("Trying to close unknown transaction");
            return;
        }
        Log($"Transaction {transactionId} close: {status}");
        _paymentTransactions.Remove(transactionId);
        Save();
    }

    /// <summary>Returns the newest transaction for a store's product, or an empty text.</summary>
    [Unused]
    public string FindTransaction(string storeProductId)
    {
        string found = _paymentTransactions.LastOrDefault(entry => entry.Value.StoreProductId == storeProductId).Key;
        if (found != null)
            Log($"Transaction for {storeProductId} found: {found}");
        else
            VantorLog.LogError(LogCategory.PAYMENT, $"Transaction for {storeProductId} not found");
        return found ?? "";
    }

    public bool IsKnown(string transactionId) => _paymentTransactions.ContainsKey(transactionId ?? "");

    /// <summary>Returns null if the transaction is unknown.</summary>
    [Unused]
    public PaymentTransactionData FindTransactionById(string transactionId)
    {
        if (_paymentTransactions.TryGetValue(transactionId ?? "", out var found))
            Log($"Transaction {transactionId} found");
        else
            VantorLog.LogError(LogCategory.PAYMENT, $"Transaction {transactionId} not found");
        return found;
    }

    [Unused]
    public void SerOrderId(string transactionId, string orderId)
    {
        if (!_paymentTransactions.TryGetValue(transactionId ?? "", out var found))
            return;
        found.PlatformOrderId = orderId;
        Save();
    }

    /// <summary>
    /// Whether there is an unfinished payment from this run of the game, even if only the goods have not arrived yet.
    /// Payments from earlier runs do not block purchases.
    /// </summary>
    public bool IsHasProcessingPayment() => _paymentTransactions.Values.Any(record => record.IsWaitingForPayment);

    public void Save()
    {
        string text = Json.Write(_paymentTransactions);
        Log("Transactions write data: " + text);
        prefsStorageController.SaveString(PrefsName, text);
    }

    static void Log(string message) => VantorLog.Log(LogCategory.PAYMENT, message);

    public sealed class PaymentTransactionData
    {
        public string StoreProductId;

        /// <summary>
        /// The store's ids for the purchase. They are null until the store has reported the purchase.
        /// </summary>
        [Unused]
        public string PlatformTransactionId,
            PlatformOrderId;

        /// <summary>The number of failed attempts to deliver the purchase.</summary>
        [Unused]
        public int TryCount;

        /// <summary>True for all payments from this run of the game, because it is not stored.</summary>
        [JsonIgnore]
        public bool IsWaitingForPayment;
    }
}
