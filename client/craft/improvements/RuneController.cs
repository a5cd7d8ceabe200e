namespace Korvo.Game.Controllers;

using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The runes that fit a weapon, the effect of the selected one, and the request to insert it.</summary>
[DataRoot("RuneController")]
public sealed class RuneController(
    ArtifactsStorage artifactStorage,
    DynamicConfig dynamicConfig,
    RemoteCommunication remoteCommunication,
    RequirementsController requirementsController
)
{
    public ItemArtifact SelectedArtifact { get; private set; }
    public RuneItem SelectedRune { get; private set; }

    /// <summary>
    /// The runes that the player can select, one of each type. They have an effect on the selected weapon, and are not
    /// its current rune.
    /// </summary>
    public List<RuneItem> Runes { get; private set; } = [];

    public string SelectedRunePerkIcon => Perk?.Icon ?? "";
    public string SelectedRunePerkName => Perk?.Name ?? "";
    public string SelectedRunePerkDescription => Perk?.Description ?? "";

    public string SelectedArtifactPerkName => RunedWeapon?.RuneEffectName ?? "";
    public string SelectedArtifactPerkDescription => RunedWeapon?.RuneEffectDescription ?? "";

    public RuneEffectivenessType SelectedRuneEffectiveness => CalculateRuneEffectiveness();

    IEnumerable<RuneItem> OwnedRunes => artifactStorage.AllItems.Values.OfType<RuneItem>();
    ItemArtifact RunedWeapon => SelectedArtifact is { IsHaveRune: true } ? SelectedArtifact : null;
    RuneEffectEntity Effect => GetEffect(SelectedRune, SelectedArtifact);

    /// <summary>The perk that the selected rune would add. Its texts are keys, which the templates translate.</summary>
    PerkDto Perk =>
        Effect?.EffectConfig.Perks is [var id, ..] && dynamicConfig.TryGetPerkTemplate(id, out var perk) ? perk : null;

    public void SelectArtifact(ItemArtifact itemArtifact)
    {
        SelectedArtifact = itemArtifact;
        var fitting = OwnedRunes.Where(rune =>
            rune.ItemId != itemArtifact?.RuneId && GetEffect(rune, itemArtifact) is { IsRequirementsComplete: true }
        );
        // Prefers stacks that are not locked. A locked one is only used if it is the only one of its type.
        var oneOfEachType = fitting.OrderBy(rune => rune.IsLocked).DistinctBy(rune => rune.ItemId);
        Runes = [.. oneOfEachType.Order()];
        SelectedRune = Runes.FirstOrDefault();
    }

    public void SelectRune(int runeIndex) => SelectedRune = Runes.ElementAtOrDefault(runeIndex) ?? SelectedRune;

    public RuneItem GetRune(string templateId) => OwnedRunes.FirstOrDefault(rune => rune.ItemId == templateId);

    /// <summary>Whether the player meets the requirements of any rune for this piece's role.</summary>
    /// <param name="isRequirementsComplete">The same as the result.</param>
    public bool IsItPossibleToCreateRune(ItemArtifact itemArtifact, out bool isRequirementsComplete)
    {
        isRequirementsComplete = dynamicConfig
            .RuneTemplate.SelectMany(rune => rune.Effects)
            .Any(effect =>
                effect.UnitRole == itemArtifact.Config.UnitRole
                && requirementsController.IsRequirementsCompleted(effect.Requirements)
            );
        return isRequirementsComplete;
    }

    /// <param name="insertRuneCallback">Called with whether the rune was inserted, and the weapon's id.</param>
    public void InsertCurrentRune(Action<bool, string> insertRuneCallback)
    {
        var request = new InsertRuneModel { RuneId = SelectedRune.Uid, ItemId = SelectedArtifact.Uid };
        remoteCommunication.Insert(
            RemoteEventName.rune_insert,
            request,
            request.ItemId,
            artifactStorage,
            insertRuneCallback,
            report: weapon =>
                VantorLog.PrecreatedLogs.SendRuneInsert(
                    weapon.ItemRarity.ToString(),
                    weapon.HeroTemplateId,
                    weapon.RuneId,
                    weapon.ItemId
                )
        );
    }

    static RuneEffectEntity GetEffect(RuneItem rune, ItemArtifact weapon) =>
        rune != null && rune.TryGetEffectEntity(weapon?.Config.UnitRole, out var effect) ? effect : null;

    RuneEffectivenessType CalculateRuneEffectiveness() =>
        SelectedRune == null || SelectedArtifact == null
            ? RuneEffectivenessType.NO_RUNE
            : SelectedArtifact.IsRuneWillBeWeak(SelectedRune.ItemLevel, SelectedRune.ItemId);

    // ---- unused ----

    [Unused]
    public bool IsEmptyRunesList => SelectedArtifact != null && Runes.Count == 0;

    [Unused]
    public string EffectIcon => Effect?.EffectConfig.Icon ?? "";

    [Unused]
    public string EffectName => Effect?.Name ?? "";

    [Unused]
    public string EffectDescription => Effect?.Description ?? "";

    [Unused]
    public string SelectedArtifactPerkIcon => RunedWeapon?.RuneEffectIcon ?? "";

    [Unused]
    public bool IsShowLowRuneEffectiveness =>
        SelectedRuneEffectiveness is RuneEffectivenessType.LOW_EFFECTIVE or RuneEffectivenessType.INEFFECTIVE;

    [Unused]
    public string InsertCostIcon => SelectedRune?.InsertCost.FirstOrDefault()?.ItemIconSmall ?? "";

    [Unused]
    public string InsertCostValue => $"{SelectedRune?.InsertCost.FirstOrDefault()?.ItemCount}";

    [Unused]
    public void SelectRune(RuneItem runeItem) => SelectedRune = runeItem;

    [Unused]
    public static ShortItemDto GetRuneDto(List<ShortItemDto> items) => items.Find(item => item.Type == ItemType.RUNE);

    [Unused]
    public List<ItemArtifact> Artifacts { get; } = [];

    [Unused]
    public bool IsEmptyWeaponList => Artifacts.Count == 0;

    [Unused]
    public UnitRoleTemplateDTO SelectedRole { get; set; }

    /// <summary>The rune of the selected weapon; null if the weapon has none.</summary>
    [Unused]
    public RuneItem CurrentWeaponRune
    {
        get => RunedWeapon == null ? null : field;
        set;
    }

    [Unused]
    public List<UnitRoleTemplateDTO> UnitRoles => GetRoles();

    /// <summary>Returns the roles for which the player has a weapon.</summary>
    [Unused]
    List<UnitRoleTemplateDTO> GetRoles()
    {
        // AllItems does not contain worn items.
        var worn = artifactStorage.EquippedItems.Values.OfType<ItemArtifact>().Where(item => item.IsCanShowInRunes);
        var weapons = artifactStorage.AllItems.Values.OfType<ItemArtifact>().Concat(worn).Where(item => item.IsWeapon);
        var roles = weapons.Select(weapon => weapon.Config.UnitRole).ToHashSet();
        return dynamicConfig.UnitRolesSubroles.FindAll(role => roles.Contains(role.Id) && !role.Id.Contains("unarmed"));
    }
}
