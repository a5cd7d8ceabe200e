/*
 * Describes how one ability is presented: its effects, its animations with their delays, and the
 * transitions between animations. The arrays start empty instead of null, so code can loop over an
 * entry that sets none of them.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

public sealed class AbilityConfig : ConfigEntry
{
    public string Id;
    public ContentReference[] CastFX = [];
    public ContentReference[] DamageFXs = [];
    public bool CastOnEachTarget = true;
    public bool DontShowFxIfNoDamage;
    public ContentReference ProjectileFX;
    public string[] Animations = [];
    public float[] AnimationDelay = [];
    public string PrestartTrigger = "";
    public ComboSettings[] AnimationComboSettings = [];
    public float[] AdditionalDelay = [];
    public bool IsInstant;
    public bool IsShowBlood = true;
    public bool IsRotateToTargetOnCast = true;
    public bool IsPassiveAbility;

    /// <summary>
    /// Makes the id appear wherever an entry is put into a text, instead of the type name.
    /// </summary>
    public override string ToString() => Id;

    /// <summary>A transition between two animations.</summary>
    public sealed class ComboSettings
    {
        public string TransitionFrom;
        public string TransitionTo;
    }
}
