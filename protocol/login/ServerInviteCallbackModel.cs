namespace Korvo.Remote;

/// <summary>Invites the player to a battle, with the address of its server and the key for joining.</summary>
public sealed class ServerInviteCallbackModel : RemoteModel
{
    public string NodeUrl;
    public string BattleId;
    public string PlayerId;
    public string InviteKey;
    public BattleType BattleType;
}

/// <summary>The first request to a battle server. Its values are copied from the invitation.</summary>
public sealed class ServerLoginRequestModel : RemoteRequest
{
    public string BattleId;
    public string PlayerId;
    public string InviteKey;
}
