/*
 * Converts a pushed payment status and gives it unchanged to PurchaseResponse, which
 * XsollaPurchaseCompleteLogic calls for web shop purchases.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Payment;
using Korvo.Remote;

/// <summary>Receives the status of a payment.</summary>
public sealed class TransactionStatusLogic(AsyncDeserialize deserialize, IPaymentManager paymentManager) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<TransactionStatusModel>(jsonObject, paymentManager.PurchaseResponse);
}
