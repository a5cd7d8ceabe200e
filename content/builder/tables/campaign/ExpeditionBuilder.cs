namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;

/// <summary>
/// Builds the expeditions, which players repeat for materials. Each step of the reward track is a mission.
/// </summary>
static class ExpeditionBuilder
{
    static readonly string[] LevelIcons = ["easy", "medium", "hard", "epic"];

    /// <summary>Builds the missions of an expedition. The first one stands for the expedition on the map.</summary>
    public static List<MissionDTO> Build(SourceRow place, string campaign, SourceTables tables, GameTables game)
    {
        var levels = tables["grinds"].FindAll(x => x.Group == place.Id);
        var track = tables["grind-steps"];
        int unlockedLevels = track.Count(x => GetUpgradeType(x) == UpgradeBattleType.DifficultyUp);
        if (levels.Count != 1 + unlockedLevels || place.GetItems("gives") is not [var material])
        {
            place.ReportError(
                "It needs one material in the column \"gives\", and a row in grinds.txt for each level that grind-steps.txt unlocks."
            );
            return [];
        }

        if (tables["grind-places"].Exists(other => other != place && place.Id.Contains(other.Id)))
            place.ReportError("The id must not contain the id of another place.");
        if (game.Config.GrindBuyResources.Exists(other => other.ResourceId == material.Id))
            place.ReportError($"Another expedition already gives {material.Id}.");
        game.Config.GrindBuyResources.Add(
            new()
            {
                ResourceId = material.Id,
                TemplateId = place.Id,
                Price = place.GetItems("or buy for"),
            }
        );

        List<MissionDTO> missions = [];
        List<GrindBattleProgressionDTO> steps = [];
        game.Config.GrindBattleProgressions[place.Id] = steps;
        int level = -1;
        List<SourceRow> upgrades = []; // of the current level
        // The first step is open from the start, so the table has no row for it.
        foreach (var step in track.Prepend(null))
        {
            if (GetUpgradeType(step) == UpgradeBattleType.DifficultyUp)
            {
                level++;
                upgrades = [];
            }
            else
                upgrades.Add(step);

            var row = levels[level];
            string id = upgrades.Count == 0 ? row.Id : $"{row.Id}_v{upgrades.Count + 1}";
            var mission = MissionBuilder.CreateMission(
                id,
                row,
                place,
                campaign,
                row.GetInt("food") - GetTotalUpgrade(UpgradeBattleType.BreadCostDown),
                game
            );
            mission.Type = "GRIND";
            mission.MissionType = MissionTypes.GRIND;
            IncreaseReward(mission, material.Id, GetTotalUpgrade(UpgradeBattleType.RewardUp));
            IncreaseReward(mission, "soft", GetTotalUpgrade(UpgradeBattleType.GoldRewardUp));

            missions.Add(mission);
            steps.Add(CreateStep(step, place, id, steps.Count, level));
        }
        return missions;

        int GetTotalUpgrade(UpgradeBattleType kind) =>
            upgrades.Where(x => GetUpgradeType(x) == kind).Sum(x => x.GetInt("by"));
    }

    /// <summary>Returns the type of a step. The first step has no row, and unlocks the first difficulty.</summary>
    static UpgradeBattleType GetUpgradeType(SourceRow step) =>
        step?.GetEnum<UpgradeBattleType>("step") ?? UpgradeBattleType.DifficultyUp;

    static void IncreaseReward(MissionDTO mission, string reward, int percent)
    {
        foreach (var chance in mission.PossibleItems.Where(x => x.Item.Id == reward))
        {
            chance.MinCount = Increase(chance.MinCount);
            chance.MaxCount = Increase(chance.MaxCount);
            chance.Item.Value = chance.MinCount;
        }

        int Increase(int count) => (count * (100 + percent) + 99) / 100; // rounds up
    }

    /// <param name="step">Null for the first step.</param>
    static GrindBattleProgressionDTO CreateStep(SourceRow step, SourceRow place, string mission, int order, int level)
    {
        var (icon, text, value) = GetUpgradeType(step) switch
        {
            UpgradeBattleType.BreadCostDown => ("food", "grind.cheaper", $"-{step.GetInt("by")}"),
            UpgradeBattleType.RewardUp => ("reward", "grind.richer", $"+{step.GetInt("by")}%"),
            UpgradeBattleType.GoldRewardUp => ("gold", "grind.more_coins", $"+{step.GetInt("by")}%"),
            _ => ("dif_" + LevelIcons[Math.Min(level, LevelIcons.Length - 1)], "grind.harder", ""),
        };
        icon = "icon_grind_upgrade_" + icon;
        return new()
        {
            TemplateId = place.Id,
            Order = order,
            MissionId = mission,
            Type = GetUpgradeType(step),
            Requirements = step?.GetInt("wins") ?? 0,
            Difficulty = level + 1,
            MainIcon = icon,
            SmallIcon = icon,
            BigIcon = icon,
            // The text names the difficulty, because a step only improves the battles of its own difficulty. The first
            // step has no text.
            Description = step == null ? "" : place.RequireText($"{text}_{level + 1}"),
            UpgradeValue = value,
        };
    }
}
