namespace Korvo.VfxTestInvironment;

/// <summary>The animations that the effects scene plays for each type of unit, one after another.</summary>
public sealed class AnimationPreviewSettings
{
    public List<AnimationSetting> TestSettings = [];

    public AnimationSetting GetSettingByType(string type) =>
        TestSettings.Find(setting => setting.AnimationType == type) ?? new();

    public sealed class AnimationSetting
    {
        /// <summary>The name of a <see cref="UnitType"/>.</summary>
        public string AnimationType;

        [Unused]
        public string Hero;
        public List<StateSetting> AnimationSettings = [];
    }

    public sealed class StateSetting
    {
        /// <summary>The animation trigger that is set or removed.</summary>
        public string StateName;
        public StateAction Action;

        /// <summary>Seconds until the next animation.</summary>
        public float WaitTime;
    }

    public enum StateAction
    {
        Start = 0,
        Stop = 1,
    }
}
