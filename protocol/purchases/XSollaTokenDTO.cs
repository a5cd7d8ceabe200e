namespace Korvo.Game.DTO;

/// <summary>Requests a token for the web shop.</summary>
public sealed class XSollaTokenDTO(XSollaCustomParameters customParameters) : SimpleStringDto
{
    public XSollaCustomParameters CustomParameters = customParameters;
}

/// <summary>Data that the web shop sends back to the server when it reports the payment.</summary>
public sealed class XSollaCustomParameters
{
    public string ServerType;
    public string ServerId;
    public string IsOffer;
    public string OfferUuid;
    public string ProductId;
    public string internalTransactionId;
}
