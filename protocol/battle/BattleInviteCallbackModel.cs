namespace Korvo.Remote;

/// <summary>Describes a round of a battle before it starts: the arena, the opponent and the start cells.</summary>
public class BattleInviteCallbackModel : RemoteModel
{
    public string InviteKey;

    /// <summary>The id of the battle, in spite of the name.</summary>
    public string ServerId;

    [JsonProperty("BattleType")]
    public BattleType Type = BattleType.replay;
    public List<string> EnemyVisualIds = [];

    [JsonProperty("Enemy")]
    public List<BattleEntity> OpponentDeck = [];

    [JsonProperty("HandEnemy")]
    public List<BattleEntity> OpponentsHand = [];

    /// <summary>The name of the opposing player. Null against monsters, or if the server does not send it.</summary>
    public string Rival;
    public string AvatarEnemy;
    public string BorderEnemy;
    public ClanHeraldicDto EnemyClanData;

    [JsonProperty("Avatar")]
    public string PlayerAvatar;
    public string Border;
    public ClanHeraldicDto PlayerClanData;

    [JsonProperty("Emotions")]
    public List<string> AvailableEmoticons = [];
    public int TeamId;
    public BattleTeamEnum Team;

    [JsonProperty("MapSpawnPos")]
    public List<Vector2> SpawnPositions = [];

    [JsonProperty("Auras")]
    public List<BattleModificationModel> BattleModifications = [];

    [JsonProperty("Map")]
    public string SceneId;

    [JsonProperty("MapWidthX")]
    public int MapWidth;

    [JsonProperty("MapHeightY")]
    public int MapHeight;
    public float CellSize;

    [JsonProperty("BattleMap")]
    public int[][] Map;
    public string VisualProps = "";

    /// <summary>Counted from 0.</summary>
    public int RoundNumber;

    /// <summary>The id of the mission, in spite of the name.</summary>
    [JsonProperty("MissionId")]
    public string MissionName;
    public string BossName;
    public bool Debug;
    public bool Step;

    /// <summary>The abilities that can occur in the round. The client loads their effects before the battle.</summary>
    [JsonProperty("ExpectedAbilities")]
    public List<string> UsedFx = [];

    /// <summary>Set by the client from its settings: whether the camera uses its alternative positions.</summary>
    public bool IsUseAltCDD;

    [JsonIgnore]
    public virtual int[][] BattleMapGrid => Map;

    [JsonIgnore]
    public bool IsPvP => Type is BattleType.DUEL or BattleType.RATING_PVP;
}

/// <summary>A special rule of a round, with the icon that is shown for it.</summary>
public sealed class BattleModificationModel
{
    [JsonProperty("AuraId")]
    public string ModificationId;

    [JsonProperty("visualId")]
    public string VisualId;
}
