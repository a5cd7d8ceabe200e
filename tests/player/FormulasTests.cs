/*
 * Checks how Formulas turns modifiers into numbers. A modifier is a template id with a value; the
 * template, which comes from the tables in DynamicConfig, holds the target, level, math type and
 * category. So the tests feed two inputs, the tables through UpdateConfig and the modifiers
 * through UpdateModifiers or UpdatePriceMultipliers, and then read the result with
 * GetModifiedValue or a search for boosts. xUnit creates a new instance of the class for each test
 * case, so modifiers do not leak from one case to the next.
 */
namespace Korvo.Tests.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.Game.EconomicModifiers.ModifierTargetType;

/// <summary>How the player's bonuses change the numbers that the client shows.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class FormulasTests : IDisposable
{
    /// <summary>
    /// The templates differ where a test needs it: "all_times" has the target "all" instead of a
    /// building, "forge_level_2" belongs to another level, and the two multipliers share a label
    /// but not a category.
    /// </summary>
    static readonly DynamicConfig Tables = new()
    {
        ModifierTemplates =
        [
            CreateTemplate("forge_plus", "house_forge", ModifierMathType.ADDITIVE, ModificatorCategory.permanent),
            CreateTemplate(
                "forge_times",
                "house_forge",
                ModifierMathType.MULTIPLY,
                ModificatorCategory.premium,
                label: "feast"
            ),
            CreateTemplate("all_times", "all", ModifierMathType.MULTIPLY, ModificatorCategory.boost, label: "feast"),
            CreateTemplate(
                "forge_level_2",
                "house_forge",
                ModifierMathType.ADDITIVE,
                ModificatorCategory.permanent,
                level: 2
            ),
        ],
    };

    /// <summary>
    /// Field initializers run before the constructor's body, so the game exists before the
    /// formulas. Dispose ends them in the reverse order.
    /// </summary>
    readonly Game _game = new();
    /// <summary>
    /// Has no tables until a test calls UpdateConfig, so a test can choose which of the two inputs
    /// comes first.
    /// </summary>
    readonly DynamicConfig _config = new();
    readonly Formulas _formulas;

    public FormulasTests()
    {
        _formulas = new(_config, new UIMessenger(), new GameMessenger());
        _formulas.Initialize();
    }

    public void Dispose()
    {
        _formulas.Dispose();
        _game.Dispose();
    }

    /// <summary>
    /// Additions come first: (100 + 20) * 1.5 = 180, while the opposite order would give 170.
    /// Multipliers are shares that are summed before they are added to 1: two of 0.5 give 100 * 2 =
    /// 200, not 100 * 1.5 * 1.5 = 225.
    /// </summary>
    [Theory]
    [InlineData(100)]
    [InlineData((100 + 20) * (1 + 0.5), "forge_plus 20", "forge_times 0.5")]
    [InlineData(100 * (1 + 0.5 + 0.5), "forge_times 0.5", "all_times 0.5")]
    public void Additive_modifiers_apply_first_and_multipliers_are_summed(double expected, params string[] modifiers) =>
        Assert.Equal(expected, ModifyEffectiveness(100, "house_forge", level: 0, modifiers));

    /// <summary>
    /// The target "all" covers the mine too, so the mine gets 150 without the 20 of the forge. At
    /// level 2 the forge gets 107 and not 127.
    /// </summary>
    [Theory]
    [InlineData("house_mine", 0, 100 * (1 + 0.5), "forge_plus 20", "all_times 0.5")]
    [InlineData("house_forge", 2, 100 + 7, "forge_plus 20", "forge_level_2 7")] // "forge_plus" is for level 0.
    public void Modifiers_for_other_buildings_or_levels_do_not_apply(
        string building,
        int level,
        double expected,
        params string[] modifiers
    ) => Assert.Equal(expected, ModifyEffectiveness(100, building, level, modifiers));

    /// <summary>
    /// The lower limit also holds without modifiers: -10 becomes 0. With the modifier, 100 * (1 -
    /// 1.5) = -50 becomes 0 as well.
    /// </summary>
    [Theory]
    [InlineData(-10)]
    [InlineData(100, "forge_times -1.5")]
    public void A_modified_value_is_never_negative(double source, params string[] modifiers) =>
        Assert.Equal(0, ModifyEffectiveness(source, "house_forge", level: 0, modifiers));

    double ModifyEffectiveness(double source, string building, int level, string[] modifiers)
    {
        _config.UpdateConfig(Tables);
        _formulas.UpdateModifiers([.. modifiers.Select(ParseModifier)]);
        return _formulas.GetModifiedValue(craft_effectiveness, building, level, MathGroup.general, source);
    }

    [Fact]
    public void Modifiers_take_effect_once_the_tables_are_loaded()
    {
        int updates = 0;
        _formulas.OnBoostsUpdated += () => updates++;
        const string forgePlus20 = "forge_plus 20"; // Adds 20 to the effectiveness of the forge.
        // Both updates arrive before the tables. They are kept but not announced, and the source
        // values come back unchanged. The modifier without a template must not disturb the others
        // later.
        _formulas.UpdateModifiers([ParseModifier(forgePlus20), ParseModifier("unknown 5")]);
        _formulas.UpdatePriceMultipliers(new() { ["sword"] = 25 }); // In per cent.
        Assert.Equal(0, updates);
        Assert.Equal(200, GetValue(item_price_multiplier, "sword", 200));
        Assert.Equal(100, GetValue(craft_effectiveness, "house_forge", 100));

        // Loading the tables applies what was waiting, with a single event for both updates: the
        // price becomes 250 and the effectiveness 120.
        _config.UpdateConfig(Tables);
        Assert.Equal(1, updates);
        Assert.Equal(200 * 1.25, GetValue(item_price_multiplier, "sword", 200));
        Assert.Equal(100 + 20, GetValue(craft_effectiveness, "house_forge", 100));

        double GetValue(ModifierTargetType type, string target, double source) =>
            _formulas.GetModifiedValue(type, target, level: 0, MathGroup.general, source);
    }

    [Fact]
    public void A_price_multiplier_is_a_permanent_boost()
    {
        _config.UpdateConfig(Tables);
        _formulas.UpdatePriceMultipliers(new() { ["sword"] = 25 });
        // The price multiplier has no template in the tables, yet a strict search finds it. Its 25
        // per cent are stored as the share 0.25.
        Assert.True(
            _formulas.TryGetBoost(
                item_price_multiplier,
                "sword",
                level: 0,
                templateStrictCompliance: true,
                ModificatorCategory.permanent,
                out var price
            )
        );
        Assert.Equal(0.25, price.Value);
        Assert.Equal(0, price.RemainingsSeconds);
        Assert.Equal(1, price.NormalizedTime); // Its time never gets shorter.
    }

    [Fact]
    public void Boosts_can_be_found_by_category_and_by_label()
    {
        _config.UpdateConfig(Tables);
        _formulas.UpdateModifiers([
            ParseModifier("forge_plus 20"),
            ParseModifier("forge_times 0.5"),
            ParseModifier("all_times 0.1"),
        ]);

        // With a category, other modifiers are ignored: forge_times alone gives 150. Without it,
        // the result would be (100 + 20) * (1 + 0.5 + 0.1) = 192.
        Assert.Equal(
            150,
            _formulas.GetModifiedValue(
                craft_effectiveness,
                "house_forge",
                level: 0,
                MathGroup.general,
                ModificatorCategory.premium,
                sourceValue: 100
            )
        );
        // The active modifier of this category is all_times, whose target is "all". A strict
        // search does not accept it for the forge; the next search, which is not strict, does.
        Assert.False(
            _formulas.TryGetBoost(
                craft_effectiveness,
                "house_forge",
                level: 0,
                templateStrictCompliance: true,
                ModificatorCategory.boost,
                out _
            )
        );
        Assert.True(
            _formulas.TryGetBoost(
                craft_effectiveness,
                "house_forge",
                level: 0,
                templateStrictCompliance: false,
                ModificatorCategory.boost,
                out var boost
            )
        );
        Assert.Equal("all_times", boost.BonusId);

        // Without a target type, the search leaves out all_times despite its label. An empty label
        // finds nothing, although forge_plus is active and has an empty label.
        Assert.True(_formulas.TryGetBoostByLabel("feast", out var ofOneTarget));
        Assert.Equal(["forge_times"], ofOneTarget.Select(found => found.BonusId));
        Assert.True(_formulas.TryGetAllBoostsByLabel("feast", craft_effectiveness, out var ofAll));
        Assert.Equal(["forge_times", "all_times"], ofAll.Select(found => found.BonusId));
        Assert.False(_formulas.TryGetBoostByLabel("", out _));
    }

    /// <summary>
    /// The zero case guards the conversion of move_speed, where a higher value need not mean a
    /// higher result: 4 gives 2.5, which fits 10 / 4, and 0 must give 0 rather than infinity.
    /// </summary>
    [Theory]
    [InlineData("move_speed", 4, 2.5f)]
    [InlineData("move_speed", 0, 0)]
    [InlineData("btl_attack_speed", 15, 1.5f)]
    [InlineData("btl_armor_penetration", 0.25f, 25)]
    [InlineData("hp", 70, 70)]
    public void Characteristics_are_converted_to_display_values(string id, float value, float expected) =>
        Assert.Equal(expected, _formulas.GetFormula(id)(value));

    /// <summary>
    /// Takes exactly two parts with one space between them; other forms give null. The invariant
    /// culture keeps "0.5" readable under regional settings with a decimal comma.
    /// </summary>
    static ModifierDto ParseModifier(string text) =>
        text.Split(' ') is [var template, var value]
            ? new()
            {
                TemplateId = template,
                MathValue = double.Parse(value, System.Globalization.CultureInfo.InvariantCulture),
            }
            : null;

    static ModifierTemplateClientView CreateTemplate(
        string id,
        string target,
        ModifierMathType mathType,
        ModificatorCategory category,
        int level = 0,
        string label = ""
    ) =>
        new()
        {
            Id = id,
            TargetType = craft_effectiveness,
            TargetId = target,
            TargetLevel = level,
            MathType = mathType,
            MathGroup = MathGroup.general,
            Category = category,
            Label = label,
        };
}
