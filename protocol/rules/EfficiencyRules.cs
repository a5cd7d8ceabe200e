namespace Korvo.Protocol;

using Korvo.Game.EconomicModifiers;

/// <summary>
/// The work that a building does per hour without boosts. It depends on the building's level, master and workers.
/// Client and server share these formulas, because the client requests the whole state if its result differs.
/// </summary>
public static class EfficiencyRules
{
    /// <summary>The efficiency that a master adds to the building; 0 for a master at level 0.</summary>
    public static int GetMasterEfficiency(BuildingMasterClientView master) =>
        master is { Level: > 0 } ? master.CraftEffective : 0;

    /// <summary>The efficiency that a worker's last skill adds; null if the tables lack the skill's level.</summary>
    public static int? GetSkillEfficiency(DynamicConfig config, AccountWorkerModel worker) =>
        worker.Parameters is [.., var last] ? FindSkillLevel(config, worker, last.Level)?.Effective : null;

    public static int GetWorkerEfficiency(IModifiers modifiers, string templateId, int skillEfficiency)
    {
        const ModifierTargetType Type = ModifierTargetType.worker_effectiveness;
        // Unlike in crafts, the general group of modifiers comes before the first one.
        double efficiency = modifiers.Modify(Type, templateId, skillEfficiency, MathGroup.general);
        efficiency = modifiers.Modify(Type, templateId, efficiency, MathGroup.first);
        return (int)Math.Round(efficiency);
    }

    /// <summary>The id of the modifier for a worker's trade and tools, in the building where he works.</summary>
    public static string GetProfessionModifierId(string workerTemplateId) => $"trade_{workerTemplateId}";

    /// <summary>The id of the characteristic for a worker's efficiency in a trade.</summary>
    public static string GetProfessionCharacteristicId(WorkerParamType profession) =>
        profession switch
        {
            WorkerParamType.Smith => "wrk_smith_effective",
            WorkerParamType.Alchemist => "wrk_alchemist_effective",
            _ => "wrk_general_effective",
        };

    public static WorkerLevelParamTemplateModel FindSkillLevel(
        DynamicConfig config,
        AccountWorkerModel worker,
        int level
    ) => config.WorkerLevelParam.Find(row => row.Level == level && row.Star == worker.Star);
}
