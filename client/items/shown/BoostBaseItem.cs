namespace Korvo.Game.Player.Items;

using System.Globalization;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;

/// <summary>A boost that lasts for a time. It has neither name nor picture: its card tells what it does.</summary>
public sealed class BoostBaseItem(
    ModifierTemplateClientView boostTemplate,
    PlayerHouses cityHouses,
    ItemContext context
) : ShownItem(context)
{
    public override ItemType ItemType => ItemType.MODIFIER;

    /// <summary>The tint of its card.</summary>
    public Color Color { get; set; }

    /// <summary>What the boosted building makes; null for a boost of something else.</summary>
    public ExtractedResource ExtractedResource { get; } = FindExtractedResource(boostTemplate, cityHouses);

    public int BoostTime => boostTemplate?.ActionDuration ?? 0;

    /// <summary>How much a boost without an end widens a limit.</summary>
    public double MorePlaces => BoostTime == 0 ? boostTemplate?.MathValue ?? 0 : 0;

    /// <summary>What a boost with an end adds, as a share: "+50%".</summary>
    public string MoreWork =>
        BoostTime > 0 && boostTemplate.MathType == ModifierMathType.MULTIPLY
            ? string.Create(CultureInfo.InvariantCulture, $"+{Math.Round(boostTemplate.MathValue * 100)}%")
            : "";

    /// <summary>How much more is made in an hour.</summary>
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
