namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>
/// A warning below a perk: its rune or enchantment is too weak for the item. Hidden if there is no such problem.
/// </summary>
public sealed class EffectivenessPerkComponent : Component
{
    [Authored("lowRune")]
    SceneObject _lowEffectiveRuneText;

    [Authored("uselessRune")]
    SceneObject _ineffectiveRuneText;

    [Authored("uselessEnchantment")]
    SceneObject _ineffectiveEnchantText;

    public void SetRuneEffectiveness(RuneEffectivenessType runeEffectiveness, bool enchantIneffective)
    {
        _ineffectiveEnchantText.SetActive(enchantIneffective);
        _ineffectiveRuneText.SetActive(!enchantIneffective && runeEffectiveness == RuneEffectivenessType.INEFFECTIVE);
        _lowEffectiveRuneText.SetActive(
            !enchantIneffective && runeEffectiveness == RuneEffectivenessType.LOW_EFFECTIVE
        );
        Object.SetActive(
            enchantIneffective
                || runeEffectiveness is RuneEffectivenessType.LOW_EFFECTIVE or RuneEffectivenessType.INEFFECTIVE
        );
    }
}
