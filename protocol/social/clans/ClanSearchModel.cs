namespace Korvo.Remote;

/// <summary>Searches for clans by name or tag.</summary>
public sealed class ClanSearchModel : IdFirstRequest
{
    public string Name;

    /// <summary>Null for all languages.</summary>
    public string Language;

    /// <summary>If true, finds only clans that players can join without a request.</summary>
    public bool FreeEnter;

    /// <summary>Finds only clans that require at least this power.</summary>
    public int MinimalPower;
}

/// <summary>Requests a list of clans that suit the player.</summary>
public sealed class BaseClanRequestModel : IdFirstRequest
{
    public string AccountId;
}

/// <summary>The clans that a search has found, or that suit the player.</summary>
public sealed class SearchClanResultModel : RemoteModel
{
    public List<PublicClanDTO> SearchResult = [];
}

/// <summary>Requests the public data of a clan.</summary>
public sealed class ClanPublicInfoModel : IdFirstRequest
{
    public string ClanId;
}

[Variant("ClanPublicInfo", "ClanPublicInfoRequestModel ")]
public sealed class PublicClanInfoRemoteModel : RemoteModel
{
    public PublicClanDTO ClanPublicInfo;
}

public sealed class ClanRequestModel : IdFirstRequest
{
    public int ClanId;
}
