namespace Korvo.Remote;

/// <summary>The statistics of a finished battle, a line for each hero and spell in each round.</summary>
[Variant]
public sealed class BattleClientLogsModel : RemoteModel
{
    [JsonProperty("Logs")]
    public List<LogModel> BattleLogs;

    public sealed class LogModel
    {
        [JsonProperty("Uid")]
        public string Id;
        public int Round;
        public int PlayerId;

        /// <summary>For heroes "unit_" and the name of their team.</summary>
        [JsonProperty("TemplateId")]
        public string TemplatedId;
        public int TotalDamageDealt;
        public int TotalDamageGained;

        [JsonProperty("UnitHpCur")]
        public int UnitHp;

        [JsonProperty("UnitHpMax")]
        public int UnitMaxHp;
        public int TargetCount;
        public int UseCount;

        [JsonIgnore]
        public BattleLogType LogType =>
            TemplatedId?.Contains("unit") == true ? BattleLogType.Unit : BattleLogType.Spell;

        [JsonIgnore]
        public TeamAttitude TeamAttitude => GetTeamAttitude(BattleTeamEnum.TEAM_ONE);

        public TeamAttitude GetTeamAttitude(BattleTeamEnum team) =>
            TemplatedId == "unit_" + team ? TeamAttitude.Friendly : TeamAttitude.Enemy;
    }
}
