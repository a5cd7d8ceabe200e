namespace Korvo.Remote.RemoteData;

/// <summary>The player's clan. Sent when it is founded, and whenever it changes.</summary>
public sealed class ClanPrivateModel : RemoteModel
{
    /// <summary>Null if the player has no clan.</summary>
    public ClanPrivateData ClanPrivateInfo;
}
