namespace Korvo.Remote;

/// <summary>What a player has paid for clan investments.</summary>
public sealed class ClanInvestmentsModel : RemoteModel
{
    public List<AccountClanInvestmentClientView> ClanInvestments;
}

public sealed class AccountClanInvestmentClientView
{
    public string TemplateId;

    /// <summary>The number of completed levels.</summary>
    public int Level;

    /// <summary>The number of paid stages of the next level.</summary>
    public int Stage;

    public long Invested;
}

/// <summary>How many times all members of the clan get the bonus of a level, by investment and by level.</summary>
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
