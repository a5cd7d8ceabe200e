namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>One of the player's workers, who speeds up the crafts in a building.</summary>
public sealed class WorkerUnit(Formulas formulas, ModelConstructor modelConstructor) : BaseUnit
{
    static readonly string[] SkillStats = ["wrk_smith_effective", "wrk_general_effective", "wrk_alchemist_effective"];

    int _efficiency;

    /// <summary>In the device's time. <see cref="UpdateTimeStamp"/> converts it from the server's time.</summary>
    DateTimeOffset _moveCooldownEnd;

    public WorkerSlotData WorkerSlotData { get; } = new();
    public AccountWorkerModel ServerData { get; private set; }
    public WorkerTemplateDto Config { get; private set; }
    public List<WorkerLevelData> WorkerLevelData { get; private set; } = [];

    public override string TemplateId => Config?.Id ?? "";
    public override string NameLocale => Config.Name.Translate();
    public override ArtifactSlot MainSlot => ArtifactSlot.General_Tool;
    public override ArtifactSlot[] UnitSlots =>
        [
            ArtifactSlot.General_Cloth,
            ArtifactSlot.General_Tool,
            ArtifactSlot.Alchimist_Cloth,
            ArtifactSlot.Alchemist_Tool,
            ArtifactSlot.Smith_Cloth,
            ArtifactSlot.Smith_Tool,
        ];

    /// <summary>The worker's model, holding the first of the equipped tools.</summary>
    public override AvatarSourceData AvatarData =>
        new()
        {
            TemplateId = TemplateId,
            PhotoPresetId = GetPhotoPresetId(),
            ModelName = modelConstructor.GetWorkerModelString(TemplateId, Tool?.Config.VisualId),
        };

    ItemArtifact Tool =>
        ItemBySlot(ArtifactSlot.General_Tool)
        ?? ItemBySlot(ArtifactSlot.Smith_Tool)
        ?? ItemBySlot(ArtifactSlot.Alchemist_Tool);

    public string Avatar => Config.Avatar;

    /// <summary>The level of the worker's best skill.</summary>
    public int AdaptiveLevel => WorkerLevelData.Aggregate(1, (highest, skill) => Math.Max(highest, skill.Level));

    /// <summary>
    /// The worker's highest skill characteristic. If several are equal, the first one; null if there are none.
    /// </summary>
    public CharacteristicItem MainCharacteristic =>
        SkillStats.Select(CharacteristicsContainer.GetStat).Where(stat => stat != null).MaxBy(stat => stat.IntValue);

    /// <summary>Seconds until the worker can be moved to another building.</summary>
    public int CooldownRemainingSeconds =>
        ServerData.CooldownTimeEnd == 0 ? 0 : Math.Max(TimeTools.GetSecondsUntil(_moveCooldownEnd), 0);

    [Unused]
    public int[] CooldownData => [CooldownRemainingSeconds, ServerData.MaxCooldownTime];
    public bool IsFree => string.IsNullOrEmpty(WorkerSlotData.BuildingType);
    public int Efficiency => GetEfficiency();
    public int EfficiencyWithoutBoost => GetEfficiencyWithoutBoost();

    /// <summary>
    /// Updates the worker. If the worker is missing in the config, returns false and keeps the previous values.
    /// </summary>
    public bool UpdateData(
        AccountWorkerModel workerUnitDto,
        DynamicConfig cfg,
        OrderedDictionary<string, ItemBase> equippedItems
    )
    {
        _cfg = cfg;
        if (cfg.GetWorkerConfig(workerUnitDto.TemplateId) is not { } template)
        {
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Can't find worker config {workerUnitDto.TemplateId}");
            return false;
        }
        ServerData = workerUnitDto;
        Config = template;
        Id = workerUnitDto.Id;
        WorkerSlotData.SetBuilding(workerUnitDto.WorkBuildId, workerUnitDto.WorkSlotId);

        // All skills need the same experience for a level.
        WorkerLevelData =
        [
            .. workerUnitDto.Parameters.Select(skill => new WorkerLevelData
            {
                ParamType = skill.WorkerParamType,
                Level = skill.Level,
                Exp = skill.Exp,
                ExpNeed = EfficiencyRules.FindSkillLevel(cfg, workerUnitDto, skill.Level + 1)?.ExpNeeded ?? 0,
            }),
        ];
        WorkerLevelData.ForEach(skill => skill.SetCharacteristicItem(cfg));
        _efficiency = EfficiencyRules.GetSkillEfficiency(cfg, workerUnitDto) ?? 0;
        ProcessEquippedItems(workerUnitDto.Equip, equippedItems);
        UpdateCharacteristic();
        UpdateTimeStamp();
        return true;
    }

    public override void UpdateCharacteristic()
    {
        _isTempCharacteristicsUsed = false;
        _characteristicsContainer = CreateCharacteristics(ServerData.CalculateParameters);
    }

    /// <summary>Shows the worker's characteristics, compared with those for the previewed tool.</summary>
    public override void SetTempCharacteristics(List<CharacteristicModel> tryOnCalculateParameters)
    {
        base.SetTempCharacteristics(tryOnCalculateParameters);
        _tryOnCharacteristicsContainer = CreateCharacteristics(ServerData.CalculateParameters);
        _tryOnCharacteristicsContainer.AddCompareContainer(
            CreateCharacteristics(tryOnCalculateParameters),
            isNeedShowCompareValuesAsResultValues: false
        );
    }

    CharacteristicsContainer CreateCharacteristics(List<CharacteristicModel> values) =>
        new(_cfg, formulas, values, isNeedShowCompareValuesAsResultValues: false, isNeedReplaceValueByLabel: false);

    public void UpdateConfig(WorkerTemplateDto cfg) => Config = cfg;

    /// <summary>Must be called again when the difference to the server's clock has changed.</summary>
    public void UpdateTimeStamp() => _moveCooldownEnd = TimeTools.GetLocalTime(ServerData.CooldownTimeEnd);

    /// <summary>
    /// Applies the worker's general modifiers, those of the building, and the worker's group "first". The order of the
    /// worker's groups is the same as in <see cref="EfficiencyRules.GetWorkerEfficiency"/>.
    /// </summary>
    int GetEfficiency()
    {
        const ModifierTargetType Worker = ModifierTargetType.worker_effectiveness;
        const ModifierTargetType Building = ModifierTargetType.craft_effectiveness;
        double own = Math.Round(formulas.Modify(Worker, Config.Id, _efficiency, MathGroup.general));
        double inBuilding = formulas.Modify(Building, WorkerSlotData.BuildingType ?? "", own, MathGroup.general);
        return (int)Math.Round(formulas.Modify(Worker, Config.Id, inBuilding, MathGroup.first));
    }

    int GetEfficiencyWithoutBoost() => EfficiencyRules.GetWorkerEfficiency(formulas, Config.Id, _efficiency);

    public sealed class WorkerUnitFactory : Factory<WorkerUnit>;
}
