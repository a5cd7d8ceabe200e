namespace Korvo.Remote;

/// <summary>Sent when a payment has ended. The inherited error shows whether it has failed.</summary>
public sealed class TransactionStatusModel : RemoteModel
{
    public string ProductId;
    public string TransactionId;
}
