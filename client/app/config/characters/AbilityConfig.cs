namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The look of one ability: its effects and animations.</summary>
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

    public override string ToString() => Id;

    /// <summary>A transition from one animation to the next.</summary>
    public sealed class ComboSettings
    {
        public string TransitionFrom;
        public string TransitionTo;
    }
}
