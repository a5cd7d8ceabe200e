namespace Korvo.Remote;

/// <summary>How a payment ended.</summary>
public sealed class TransactionStatusModel : RemoteModel
{
    public string ProductId;
    public string TransactionId;
}
