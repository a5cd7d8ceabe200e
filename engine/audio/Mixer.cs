namespace Korvo.Engine;

/// <summary>How loud the groups of sounds are, by name: "bus:/" is all of them. Whoever plays a sound asks here.</summary>
public static class Mixer
{
    static readonly Dictionary<string, float> Volumes = [];

    /// <summary>From 0 to 1.</summary>
    public static void SetVolume(string group, float volume) => Volumes[group] = volume;
    public static float GetVolume(string group) => Volumes.GetValueOrDefault(group, 1);
}
