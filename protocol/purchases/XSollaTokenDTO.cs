namespace Korvo.Game.DTO;

/// <summary>Asks for a token that admits to the web shop.</summary>
public sealed class XSollaTokenDTO(XSollaCustomParameters customParameters) : SimpleStringDto
{
    public XSollaCustomParameters CustomParameters = customParameters;
}

/// <summary>What the web shop hands back with its notice of payment.</summary>
public sealed class XSollaCustomParameters
{
    public string ServerType;
    public string ServerId;
    public string IsOffer;
    public string OfferUuid;
    public string ProductId;
    public string internalTransactionId;
}
