namespace Korvo.Social;

using Korvo.Protocol;

/// <summary>An entry of the list on the page of aid.</summary>
public abstract class BaseScrollElement;

/// <summary>All that the player himself has asked for.</summary>
public sealed class PlayerAidRequestScrollElemet(List<AidRequestEntity> requests) : BaseScrollElement
{
    public List<AidRequestEntity> Requests => requests;
    public bool IsEmpty => requests.Count == 0;
    public bool IsCreateRequestButtonEnabled => requests.Count < AidRules.MostRequests;
    public bool IsTakeButtonEnabled => requests.Exists(request => request.CollectCount >= 1);
}

public sealed class CaptionAidRequestScrollElement(string caption) : BaseScrollElement
{
    public string Caption => caption;
}

/// <summary>What another member has asked for.</summary>
public sealed class OtherPlayerAidRequestScrollElemet(AidRequestEntity request) : BaseScrollElement
{
    public AidRequestEntity Request => request;
}
