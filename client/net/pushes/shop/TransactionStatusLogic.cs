namespace Korvo.Net;

using Korvo.Core;
using Korvo.Payment;
using Korvo.Remote;

/// <summary>Learns how a payment stands.</summary>
public sealed class TransactionStatusLogic(AsyncDeserialize deserialize, IPaymentManager paymentManager) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<TransactionStatusModel>(jsonObject, paymentManager.PurchaseResponse);
}
