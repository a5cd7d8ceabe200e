namespace Korvo.Remote;

/// <summary>Describes a battle before its round starts: the arena, the opponent and where heroes may stand.</summary>
public class BattleInviteCallbackModel : RemoteModel
{
    public string InviteKey;
    public string ServerId;

    [JsonProperty("BattleType")]
    public BattleType Type = BattleType.replay;
    public List<string> EnemyVisualIds = [];

    [JsonProperty("Enemy")]
    public List<BattleEntity> OpponentDeck = [];

    [JsonProperty("HandEnemy")]
    public List<BattleEntity> OpponentsHand = [];

    /// <summary>The name of the player who is fought; null for monsters, and where no server tells it.</summary>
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
    public int RoundNumber;

    [JsonProperty("MissionId")]
    public string MissionName;
    public string BossName;
    public bool Debug;
    public bool Step;

    /// <summary>Effects that the battle will use, to be loaded beforehand.</summary>
    [JsonProperty("ExpectedAbilities")]
    public List<string> UsedFx = [];
    public bool IsUseAltCDD;

    [JsonIgnore]
    public virtual int[][] BattleMapGrid => Map;

    [JsonIgnore]
    public bool IsPvP => Type is BattleType.DUEL or BattleType.RATING_PVP;
}

/// <summary>Something that changes the rules of one battle, and how it is shown.</summary>
public sealed class BattleModificationModel
{
    [JsonProperty("AuraId")]
    public string ModificationId;

    [JsonProperty("visualId")]
    public string VisualId;
}
