namespace Korvo.Remote;

/// <summary>Invites the player to a battle: where it runs, and the key that admits to it.</summary>
public sealed class ServerInviteCallbackModel : RemoteModel
{
    public string NodeUrl;
    public string BattleId;
    public string PlayerId;
    public string InviteKey;
    public BattleType BattleType;
}

/// <summary>The first request on a battle server's socket, copied from the invitation.</summary>
public sealed class ServerLoginRequestModel : RemoteRequest
{
    public string BattleId;
    public string PlayerId;
    public string InviteKey;
}
