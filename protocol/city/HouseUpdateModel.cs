namespace Korvo.Remote;

/// <summary>The reply to an upgrade: the ids of the building's old and new level.</summary>
public sealed class HouseUpdateModel : RemoteModel
{
    public string FromId;
    public string ToId;
}
