namespace Korvo.Social;

using Korvo.Protocol;

/// <summary>An element in the list of aid requests.</summary>
public abstract class BaseScrollElement;

/// <summary>All of the player's own requests.</summary>
public sealed class PlayerAidRequestScrollElemet(List<AidRequestEntity> requests) : BaseScrollElement
{
    public List<AidRequestEntity> Requests => requests;
    public bool IsEmpty => requests.Count == 0;
    public bool IsCreateRequestButtonEnabled => requests.Count < AidRules.MaxRequests;
    public bool IsTakeButtonEnabled => requests.Exists(request => request.CollectCount >= 1);
}

public sealed class CaptionAidRequestScrollElement(string caption) : BaseScrollElement
{
    public string Caption => caption;
}

/// <summary>A request of another clan member.</summary>
public sealed class OtherPlayerAidRequestScrollElemet(AidRequestEntity request) : BaseScrollElement
{
    public AidRequestEntity Request => request;
}
