namespace Korvo.Remote;

/// <summary>The reply that carries another player's public state.</summary>
public sealed class PublicPlayerCallbackModel : RemoteModel
{
    public PlayerPublicDTO PublicPlayer;
}
