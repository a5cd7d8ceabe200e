namespace Korvo.Remote;

/// <summary>The reply with the data of another player that is visible to everyone.</summary>
public sealed class PublicPlayerCallbackModel : RemoteModel
{
    public PlayerPublicDTO PublicPlayer;
}
