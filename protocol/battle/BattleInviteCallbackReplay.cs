namespace Korvo.Remote;

/// <summary>A past battle that the player can watch again.</summary>
public sealed class BattleInviteCallbackReplay : BattleInviteCallbackModel
{
    const int MaxFaces = 4;

    /// <summary>The end of the battle, in Unix milliseconds.</summary>
    public double DateTime;

    /// <summary>Null if the server does not send it.</summary>
    public bool? IsWon;

    /// <summary>The key of the mission's or the labyrinth's name; null for other kinds of battle.</summary>
    public string Title;

    /// <summary>The grid, as JSON text.</summary>
    [JsonProperty("BattleMapSrc")]
    public string MapStr;

    [JsonIgnore]
    public override int[][] BattleMapGrid => Json.Read<int[][]>(MapStr);

    /// <summary>The addresses of the enemies' portraits; at most the last four.</summary>
    [JsonIgnore]
    public List<string> Faces => [.. EnemyVisualIds.TakeLast(MaxFaces).Select(id => "face_" + id)];

    [JsonIgnore]
    public string ShowedName => ServerId?.Length > 8 ? ServerId[..8] : ServerId;
}

/// <summary>The reply to <c>replay_list</c>: the battles that can be watched again.</summary>
public sealed class ReplayListCallbackModel : RemoteModel
{
    [JsonProperty("Data")]
    public List<BattleInviteCallbackReplay> Battles;
}

/// <summary>The reply to <c>replay_data</c>: a recorded battle.</summary>
public sealed class ReplayDataCallbackModel : RemoteModel
{
    /// <summary>Snapshots and invitations to new rounds, as JSON. An empty text at the end means the result.</summary>
    [JsonProperty("Data")]
    public List<string> Updates;
}
