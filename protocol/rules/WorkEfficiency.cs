namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>
/// How much a building gets done in an hour before any boost: what its level, its master and its workers add up to.
/// Tools do not count. A client that arrives at another number than the server asks for the whole state, so both take
/// it from here.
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

    public static WorkerLevelParamTemplateModel SkillLevel(
        DynamicConfig config,
        AccountWorkerModel worker,
        int level
    ) => config.WorkerLevelParam.Find(row => row.Level == level && row.Star == worker.Star);
}
