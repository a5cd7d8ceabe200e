namespace Korvo.Remote;

/// <summary>What a player has given to the clan's investments.</summary>
public sealed class ClanInvestmentsModel : RemoteModel
{
    public List<AccountClanInvestmentClientView> ClanInvestments;
}

public sealed class AccountClanInvestmentClientView
{
    public string TemplateId;

    /// <summary>Levels completed.</summary>
    public int Level;

    /// <summary>Stages paid of the next level.</summary>
    public int Stage;

    public long Invested;
}

/// <summary>How many members have completed each level of each investment.</summary>
public sealed class ClanInvestmentsListModel
{
    public Dictionary<string, Dictionary<int, int>> AllClanInvestments;
}

/// <summary>Pays for stages or levels of an investment.</summary>
public sealed class StageInvestmentRequestDto : RemoteRequest
{
    public string TemplateId;
    public ClanInvestmentDonationType Type;
    public int Value;
}

public enum ClanInvestmentDonationType
{
    STAGE = 0,
    LEVEL = 1,
}

public sealed class ClanInvestmentDonateCallbackModel : RemoteModel
{
    public AccountClanInvestmentClientView Investment;
    public List<InventoryItemDto> SpentItems;
}
