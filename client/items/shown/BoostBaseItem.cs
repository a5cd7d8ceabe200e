namespace Korvo.Game.Player.Items;

using System.Globalization;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;

/// <summary>A boost. It has neither a name nor an icon: its card describes the effect instead.</summary>
public sealed class BoostBaseItem(
    ModifierTemplateClientView boostTemplate,
    PlayerHouses cityHouses,
    ItemContext context
) : ShownItem(context)
{
    public override ItemType ItemType => ItemType.MODIFIER;

    /// <summary>The colour of the boost's card.</summary>
    public Color Color { get; set; }

    /// <summary>The resource that the boosted building produces; null if the boost is not for a building.</summary>
    public ExtractedResource ExtractedResource { get; } = FindExtractedResource(boostTemplate, cityHouses);

    public int BoostTime => boostTemplate?.ActionDuration ?? 0;

    /// <summary>How much a permanent boost adds to a limit; 0 for a temporary boost.</summary>
    public double MorePlaces => BoostTime == 0 ? boostTemplate?.MathValue ?? 0 : 0;

    /// <summary>The percentage that a temporary boost adds, such as "+50%". Empty for all other boosts.</summary>
    public string MoreWork =>
        BoostTime > 0 && boostTemplate.MathType == ModifierMathType.MULTIPLY
            ? string.Create(CultureInfo.InvariantCulture, $"+{Math.Round(boostTemplate.MathValue * 100)}%")
            : "";

    /// <summary>By how much the boost raises the production per hour.</summary>
    [Unused]
    public double BoostValue =>
        ExtractedResource == null ? 0 : Math.Round(boostTemplate.MathValue * ExtractedResource.GetSpeedWithoutBoost());

    [Unused]
    public double BoostPercentageValue => boostTemplate?.MathValue + 1 ?? 0;

    [Unused]
    public string TargetId => boostTemplate?.TargetId ?? "";

    [Unused]
    public ModifierTargetType ModifierTargetType => boostTemplate?.TargetType ?? default;

    static ExtractedResource FindExtractedResource(ModifierTemplateClientView template, PlayerHouses houses) =>
        template == null
            ? null
            : houses.AllHouses.Find(house => house.Config.BoostLabel == template.Label)?.ExtractedResource;

    public sealed class Factory : Factory<ModifierTemplateClientView, BoostBaseItem>;
}
