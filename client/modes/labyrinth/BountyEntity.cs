namespace Korvo.Game.Labyrinth;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>A bonus that the squad has in the labyrinth, or that a relic offers.</summary>
public sealed class BountyEntity
{
    const string Good = "#94C64D";
    const string Bad = "#F54550";

    readonly BountyDto _serverData;
    readonly BountyConfig _config;
    readonly PerkDto _usedPerkDto;
    readonly Lazy<LabyrinthController> _labyrinth;

    public BountyEntity(
        BountyDto serverData,
        DynamicConfig dynamicConfig,
        SpecialReactiveProperty<ClientConfigs> clientConfigs,
        Formulas formulas,
        Lazy<LabyrinthController> labyrinth
    )
    {
        _serverData = serverData;
        _labyrinth = labyrinth;
        clientConfigs.Value.BountiesConfig.TryGetBounty(serverData.VisualId, out _config);
        foreach (var value in serverData.Characteristics ?? [])
        {
            if (!dynamicConfig.Characteristics.TryGetValue(value.Id ?? "", out var config))
                continue;

            var item = new CharacteristicItem
            {
                Config = config,
                Values = [value.Value],
                IsNeedReplaceValueByLabel = true, // Shows a word such as "Fast", if Config allows it.
            };

            // Some values are converted for the player. For example, a time becomes a speed.
            var toDisplayValue = formulas.GetFormula(value.Id);
            bool isLowerBetter = formulas.IsFormulaInverted(value.Id);
            item.SetOverrideFunc(toDisplayValue, isLowerBetter);
            Characteristics.Add(item);
        }

        CompatibleRoles.AddRange(
            (serverData.CompatibleRoles ?? []).Select(dynamicConfig.GetRoleConfigByClass).OfType<UnitRoleTemplateDTO>()
        );
        dynamicConfig.TryGetPerkTemplate(serverData.PerkId, out _usedPerkDto);
    }

    /// <summary>The roles that benefit from the bounty. If the list is empty, all roles benefit.</summary>
    public List<UnitRoleTemplateDTO> CompatibleRoles { get; } = [];
    public List<CharacteristicItem> Characteristics { get; } = [];

    [IsKey]
    public string TemplateId => _serverData.TemplateId;
    public string Icon => _config?.Icon?.RuntimeKey ?? "";
    public string Name => (_config?.Name).Translate();
    public bool IsCompatibleForAllRoles => CompatibleRoles.Count == 0;

    /// <summary>Whether the squad already has this bounty. Taking it again has no effect.</summary>
    public bool IsCarried => _labyrinth.Value.LabyrinthEntity?.TryGetBounty(TemplateId, out _) == true;

    /// <summary>
    /// The description of the bounty: first the better and then the worse characteristics, followed by the perk.
    /// </summary>
    public string Description
    {
        get
        {
            string text = "";
            foreach (var stat in Characteristics)
            {
                float value = stat.Values[0];
                bool isBetter = stat.Config.UpgradeDirection == UpgradeDirection.LowerBetter ? value < 0 : value > 0;
                bool isGood = isBetter != stat.IsOverrideFunctionInverted;
                string sign = value > 0 && !stat.Config.IsCanBeReplacedByLabel ? "+" : "";
                string line =
                    $"<color={(isGood ? Good : Bad)}>{sign}{stat.FormattedValue}</color> {stat.NameLocalized}\n";
                text = isGood ? line + text : text + line;
            }
            return text + (_usedPerkDto == null ? "" : _usedPerkDto.Description.Translate());
        }
    }

    public sealed class Factory : Factory<BountyDto, BountyEntity>;
}
