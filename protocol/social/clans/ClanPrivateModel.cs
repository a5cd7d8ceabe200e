namespace Korvo.Remote.RemoteData;

/// <summary>The player's own clan, sent when it is founded and whenever it changes.</summary>
public sealed class ClanPrivateModel : RemoteModel
{
    public ClanPrivateData ClanPrivateInfo;
}
