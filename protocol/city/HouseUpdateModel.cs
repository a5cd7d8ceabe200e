namespace Korvo.Remote;

/// <summary>The reply to an upgrade: the building before and after.</summary>
public sealed class HouseUpdateModel : RemoteModel
{
    public string FromId;
    public string ToId;
}
