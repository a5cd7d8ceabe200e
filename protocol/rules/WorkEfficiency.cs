namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>
/// How much a building gets done in an hour before any boost: what its level, its master and its workers add up to.
/// A client that arrives at another number than the server asks for the whole state, so both take it from here.
/// </summary>
public static class WorkEfficiency
{
    /// <summary>A master of level 0 adds nothing.</summary>
    public static int OfMaster(BuildingMasterClientView master) => master is { Level: > 0 } ? master.CraftEffective : 0;

    /// <summary>
    /// The last of a worker's skills decides how well he works; null if the tables do not know its level.
    /// </summary>
    public static int? OfSkills(DynamicConfig config, AccountWorkerModel worker) =>
        worker.Parameters is [.., var last] ? SkillLevel(config, worker, last.Level)?.Effective : null;

    public static int OfWorker(IModifiers modifiers, string templateId, int ofSkills)
    {
        const ModifierTargetType Type = ModifierTargetType.worker_effectiveness;
        double efficiency = modifiers.Modify(Type, templateId, ofSkills);
        efficiency = modifiers.Modify(Type, templateId, efficiency, MathGroup.first);
        return (int)Math.Round(efficiency);
    }

    /// <summary>The modifier by which a worker's trade and his tools count in the building where he is.</summary>
    public static string TradeModifier(string worker) => $"trade_{worker}";

    /// <summary>What a worker adds in a trade, by birth, skill and tools.</summary>
    public static string TradeCharacteristic(WorkerParamType trade) =>
        trade switch
        {
            WorkerParamType.Smith => "wrk_smith_effective",
            WorkerParamType.Alchemist => "wrk_alchemist_effective",
            _ => "wrk_general_effective",
        };

    public static WorkerLevelParamTemplateModel SkillLevel(
        DynamicConfig config,
        AccountWorkerModel worker,
        int level
    ) => config.WorkerLevelParam.Find(row => row.Level == level && row.Star == worker.Star);
}
