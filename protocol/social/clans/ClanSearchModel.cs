namespace Korvo.Remote;

/// <summary>Looks for clans by name and conditions.</summary>
public sealed class ClanSearchModel : IdFirstRequest
{
    public string Name;
    public string Language;
    public bool FreeEnter;
    public int MinimalPower;
}

/// <summary>Asks for clans that would suit the player.</summary>
public sealed class BaseClanRequestModel : IdFirstRequest
{
    public string AccountId;
}

/// <summary>The reply to either of these requests.</summary>
public sealed class SearchClanResultModel : RemoteModel
{
    public List<PublicClanDTO> SearchResult = [];
}

/// <summary>Asks for one clan.</summary>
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
