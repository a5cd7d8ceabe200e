namespace Korvo.Remote;

/// <summary>A battle fought earlier that can be watched again.</summary>
public sealed class BattleInviteCallbackReplay : BattleInviteCallbackModel
{
    const int MostFaces = 4;

    public double DateTime;

    /// <summary>Null where no server tells it.</summary>
    public bool? IsWon;

    /// <summary>The key of the name that its mission has, or the place; null for a floor, a boss and a player.</summary>
    public string Title;

    /// <summary>The grid, as JSON text.</summary>
    [JsonProperty("BattleMapSrc")]
    public string MapStr;

    [JsonIgnore]
    public override int[][] BattleMapGrid => Json.Read<int[][]>(MapStr);

    /// <summary>The pictures of those who were fought, the last of them if they are many.</summary>
    [JsonIgnore]
    public List<string> Faces => [.. EnemyVisualIds.TakeLast(MostFaces).Select(id => "face_" + id)];

    [JsonIgnore]
    public string ShowedName => ServerId?.Length > 8 ? ServerId[..8] : ServerId;
}

/// <summary>The reply that lists the battles to watch again.</summary>
public sealed class ReplayListCallbackModel : RemoteModel
{
    [JsonProperty("Data")]
    public List<BattleInviteCallbackReplay> Battles;
}

/// <summary>The reply with the recorded messages of one battle, in order.</summary>
public sealed class ReplayDataCallbackModel : RemoteModel
{
    [JsonProperty("Data")]
    public List<string> Updates;
}
