namespace Korvo.LocalServer;

using Newtonsoft.Json;

public sealed partial class Account
{
    public ForgeProgress Forge => Get<ForgeProgress>(name: "Smith");
}

/// <summary>The player's progress at the forge, where he works on one piece at a time.</summary>
public sealed class ForgeProgress
{
    /// <summary>How many pieces the player has finished or given up.</summary>
    public int Pieces;

    /// <summary>When the last piece ended, in Unix time. Used to check that the next one takes long enough.</summary>
    [JsonProperty("FreeSince")]
    public long LastPieceEnd;
}
