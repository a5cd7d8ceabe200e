namespace Korvo.Remote;

/// <summary>The statistics of a finished battle, with one entry per round for each unit and each spell.</summary>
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

        /// <summary>"unit_" and the name of its team for a unit, otherwise the id of the spell.</summary>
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
