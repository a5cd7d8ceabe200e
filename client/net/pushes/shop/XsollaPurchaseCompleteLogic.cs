/*
 * Reports one purchase result twice: first to ShopController, as PurchaseCompleteLogic does, and
 * then to the payment manager, as TransactionStatusLogic does.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Shop;
using Korvo.Payment;
using Korvo.Remote;

/// <summary>Receives the result of a purchase in the web shop.</summary>
public sealed class XsollaPurchaseCompleteLogic(
    AsyncDeserialize deserialize,
    ShopController shop,
    IPaymentManager paymentManager
) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PurchaseResponseDto>(
            jsonObject,
            record =>
            {
                shop.PurchaseComplete(record);
                // The payment manager takes a different type, so the fields are copied one by one,
                // and Transaction becomes TransactionId. A field that is not listed here does not
                // reach it.
                paymentManager.PurchaseResponse(
                    new()
                    {
                        ID = record.ID,
                        Error = record.Error,
                        Body = record.Body,
                        ProductId = record.ProductId,
                        TransactionId = record.Transaction,
                    }
                );
            }
        );
}
