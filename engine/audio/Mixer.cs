namespace Korvo.Engine;

/// <summary>
/// Plays all sounds of the game: loads banks, creates sounds from their events, and sets the volumes of groups. Without
/// an <see cref="AudioOutput"/>, everything works the same, but silently.
/// </summary>
public static class Mixer
{
    /// <summary>Samples per second, in the banks and in the mix.</summary>
    public const int Rate = 24000;

    /// <summary>The group that all sounds belong to.</summary>
    public const string Master = "bus:/";

    /// <summary>In seconds. A shorter fade would be heard as a click.</summary>
    internal const float ShortestFade = 0.005f;
    const int MostVoices = 64;
    const float LoudestPlain = 0.7f;

    static readonly Dictionary<string, SoundBank> Banks = [];
    static readonly Dictionary<string, (SoundBank Bank, SoundEvent Event)> Events = [];
    static readonly Dictionary<string, SoundGroup> Groups = [];
    static readonly List<Sound> Playing = [];
    static readonly Voice[] Voices = [.. Enumerable.Range(0, MostVoices).Select(_ => new Voice())];
    static volatile bool _isHeard;

    /// <summary>
    /// The object whose position the player hears from. If null, the volume of a sound does not depend on its position.
    /// </summary>
    public static Transform Listener { get; set; }

    /// <summary>If true, the game is silent, whatever the volumes are.</summary>
    public static bool IsMuted { get; set; }

    /// <summary>Whether an audio device plays the mix. <see cref="AudioOutput"/> sets this on another thread.</summary>
    internal static volatile bool HasSpeakers;

    // ---- banks and their sounds ----

    /// <summary>Makes the events of a bank available. Replaces a loaded bank of the same name.</summary>
    /// <exception cref="ContentException">The bank is damaged.</exception>
    public static void LoadBank(string name, byte[] bytes)
    {
        var bank = SoundBank.Read(name, bytes);
        UnloadBank(name);
        Banks[name] = bank;
        foreach (var e in bank.Events)
            Events[e.Name] = (bank, e);
    }

    /// <summary>Ends and invalidates all sounds of the bank.</summary>
    public static void UnloadBank(string name)
    {
        if (!Banks.Remove(name, out var bank))
            return;
        foreach (var sound in bank.Sounds.ToArray())
            sound.Release();
        foreach (var e in bank.Events)
            if (Events.TryGetValue(e.Name, out var found) && found.Bank == bank)
                Events.Remove(e.Name);
    }

    /// <summary>The sounds of a bank that are not released yet. The path is "bank:/" and the bank's name.</summary>
    public static IEnumerable<Sound> SoundsIn(string path) =>
        path.StartsWith("bank:/", StringComparison.Ordinal) && Banks.TryGetValue(path["bank:/".Length..], out var bank)
            ? bank.Sounds.ToArray()
            : [];

    /// <summary>
    /// Creates a sound from an event, ready to be started. Null if no loaded bank contains the event.
    /// </summary>
    public static Sound Create(EventReference reference) =>
        reference.IsNull || !Events.TryGetValue(reference.Path, out var found)
            ? null
            : new(found.Bank, found.Event, [Group(Master), .. found.Event.Groups.Select(Group)]);

    // ---- volumes ----

    /// <summary>Sets the volume of a group, such as "bus:/" or "vca:/MUSIC", from 0 to 1.</summary>
    public static void SetVolume(string group, float volume) => Group(group).Volume = Math.Clamp(volume, 0, 1);

    static SoundGroup Group(string name)
    {
        if (!Groups.TryGetValue(name, out var group))
        {
            group = new();
            Groups[name] = group;
        }
        return group;
    }

    // ---- playing ----

    /// <summary>Null if all voices are in use.</summary>
    internal static Voice FreeVoice() => Array.Find(Voices, voice => voice.IsFree);

    internal static void Started(Sound sound)
    {
        if (!Playing.Contains(sound))
            Playing.Add(sound);
    }

    internal static void Frame()
    {
        FollowSpeakers();
        foreach (var group in Groups.Values)
            group.Mix = 1;
        foreach (var sound in Playing)
            sound.ChangeMix(Groups);
        if (IsMuted)
            Group(Master).Mix = 0;
        for (int i = Playing.Count - 1; i >= 0; i--)
            if (!Playing[i].Frame())
                Playing.RemoveAt(i);
    }

    /// <summary>
    /// Lets the sounds advance silently until the audio output is ready. Then they start from the beginning.
    /// </summary>
    static void FollowSpeakers()
    {
        bool isReady = HasSpeakers;
        if (isReady && _isHeard)
            return;
        foreach (var voice in Voices)
            if (isReady)
                voice.BeHeard();
            else
                voice.Skip((long)(Clock.UnscaledDelta * Rate));
        _isHeard = isReady;
    }

    /// <summary>
    /// Called on the audio thread to fill the buffer with the next samples: left and right in turn, from -1 to 1.
    /// </summary>
    internal static void Mix(Span<float> output)
    {
        output.Clear();
        if (!_isHeard)
            return;
        foreach (var voice in Voices)
            voice.Mix(output);
        for (int i = 0; i < output.Length; i++)
            output[i] = Soften(output[i] / short.MaxValue);
    }

    /// <summary>
    /// Compresses samples above <see cref="SoftClipThreshold"/> smoothly, so that they stay below 1 and do not clip.
    /// </summary>
    static float Soften(float sample)
    {
        float over = Math.Abs(sample) - LoudestPlain;
        return over <= 0
            ? sample
            : MathF.CopySign(LoudestPlain + (1 - LoudestPlain) * MathF.Tanh(over / (1 - LoudestPlain)), sample);
    }

    /// <summary>Ends all sounds and unloads the banks. The volumes that the player has set stay.</summary>
    internal static void Reset()
    {
        foreach (string bank in Banks.Keys.ToArray())
            UnloadBank(bank);
        Listener = null;
        IsMuted = false;
    }
}
