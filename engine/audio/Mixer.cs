namespace Korvo.Engine;

/// <summary>
/// Plays all sounds of the game: loads banks, creates sounds from their events, and sets the volumes of groups. Without
/// an <see cref="AudioOutput"/>, everything works the same, but silently.
/// </summary>
public static class Mixer
{
    /// <summary>Samples per second, in the banks and in the mix. Each sample has a left and a right value.</summary>
    public const int SampleRate = 24000;

    /// <summary>The group that all sounds belong to.</summary>
    public const string MasterGroup = "bus:/";

    /// <summary>In seconds. A shorter fade would be heard as a click.</summary>
    internal const float MinFadeSeconds = 0.005f;
    const int MaxVoices = 64;
    const float SoftClipThreshold = 0.7f;

    static readonly Dictionary<string, SoundBank> Banks = [];
    static readonly Dictionary<string, (SoundBank Bank, SoundEvent Event)> Events = [];
    static readonly Dictionary<string, SoundGroup> Groups = [];
    static readonly List<Sound> PlayingSounds = [];
    static readonly AudioVoice[] Voices = [.. Enumerable.Range(0, MaxVoices).Select(_ => new AudioVoice())];

    /// <summary>
    /// Whether the playing voices belong to the audio thread, and not to the main thread. Follows
    /// <see cref="HasOutput"/> in the next update.
    /// </summary>
    static volatile bool _isOutputRunning;

    /// <summary>
    /// The object whose position the player hears from. If null, the volume of a sound does not depend on its position.
    /// </summary>
    public static Transform Listener { get; set; }

    /// <summary>If true, the game is silent, whatever the volumes are.</summary>
    public static bool IsMuted { get; set; }

    /// <summary>Whether an audio device plays the mix. <see cref="AudioOutput"/> sets this on another thread.</summary>
    internal static volatile bool HasOutput;

    // ---- banks and their sounds ----

    /// <summary>Makes the events of a bank available. Replaces a loaded bank of the same name.</summary>
    /// <exception cref="ContentException">The bank is damaged.</exception>
    public static void LoadBank(string name, byte[] bytes)
    {
        var bank = SoundBank.Deserialize(name, bytes);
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
        {
            // Another bank may have replaced the event.
            if (Events.TryGetValue(e.Name, out var found) && found.Bank == bank)
                Events.Remove(e.Name);
        }
    }

    /// <summary>The sounds of a bank that are not released yet. The path is "bank:/" and the bank's name.</summary>
    public static IEnumerable<Sound> GetSoundsInBank(string path) =>
        path.StartsWith("bank:/", StringComparison.Ordinal) && Banks.TryGetValue(path["bank:/".Length..], out var bank)
            ? bank.Sounds.ToArray()
            : [];

    /// <summary>
    /// Creates a sound from an event, ready to be started. Null if no loaded bank contains the event.
    /// </summary>
    public static Sound CreateSound(EventReference reference)
    {
        if (reference.IsNull || !Events.TryGetValue(reference.Path, out var found))
            return null;

        var (bank, soundEvent) = found;
        SoundGroup[] groups = [GetOrCreateGroup(MasterGroup), .. soundEvent.Groups.Select(GetOrCreateGroup)];
        return new(bank, soundEvent, groups);
    }

    // ---- volumes ----

    /// <summary>Sets the volume of a group, from 0 to 1.</summary>
    /// <param name="group">Such as "bus:/" or "vca:/MUSIC". The prefix is only a part of the name.</param>
    public static void SetVolume(string group, float volume) =>
        GetOrCreateGroup(group).Volume = Math.Clamp(volume, 0, 1);

    static SoundGroup GetOrCreateGroup(string name)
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
    internal static AudioVoice FindFreeVoice() => Array.Find(Voices, voice => voice.IsFree);

    internal static void AddPlayingSound(Sound sound)
    {
        if (!PlayingSounds.Contains(sound))
            PlayingSounds.Add(sound);
    }

    internal static void Update()
    {
        SyncVoicesWithOutput();

        foreach (var group in Groups.Values)
            group.MixFactor = 1;
        foreach (var sound in PlayingSounds)
            sound.ApplyMix(Groups);
        if (IsMuted)
            GetOrCreateGroup(MasterGroup).MixFactor = 0;

        for (int i = PlayingSounds.Count - 1; i >= 0; i--)
        {
            bool isPlaying = PlayingSounds[i].Update();
            if (!isPlaying)
                PlayingSounds.RemoveAt(i);
        }
    }

    /// <summary>
    /// Until the audio output is ready, the sounds advance silently, so that they end as usual. Those that still play
    /// then start from the beginning, because a recording cannot be decoded from its middle.
    /// </summary>
    static void SyncVoicesWithOutput()
    {
        bool isReady = HasOutput;
        if (isReady && _isOutputRunning)
            return;

        long passedSamples = (long)(Clock.UnscaledDelta * SampleRate);
        foreach (var voice in Voices)
        {
            if (isReady)
                voice.RestartRecording();
            else
                voice.Skip(passedSamples);
        }
        _isOutputRunning = isReady;
    }

    /// <summary>
    /// Called on the audio thread, which owns the playing voices. Fills the buffer with the next samples: left and
    /// right values in turn, from -1 to 1.
    /// </summary>
    internal static void FillBuffer(Span<float> buffer)
    {
        buffer.Clear();
        if (!_isOutputRunning)
            return;

        foreach (var voice in Voices)
            voice.MixInto(buffer); // In the range of 16-bit values, like the recordings.
        for (int i = 0; i < buffer.Length; i++)
            buffer[i] = SoftClip(buffer[i] / short.MaxValue);
    }

    /// <summary>
    /// Compresses values above <see cref="SoftClipThreshold"/> smoothly, so that they stay below 1 and do not clip.
    /// </summary>
    static float SoftClip(float value)
    {
        float excess = Math.Abs(value) - SoftClipThreshold;
        if (excess <= 0)
            return value;

        const float headroom = 1 - SoftClipThreshold;
        float level = SoftClipThreshold + headroom * MathF.Tanh(excess / headroom);
        return MathF.CopySign(level, value);
    }

    /// <summary>Ends all sounds and unloads the banks. The volumes that the player has set are kept.</summary>
    internal static void Reset()
    {
        foreach (string bank in Banks.Keys.ToArray())
            UnloadBank(bank);
        Listener = null;
        IsMuted = false;
    }
}
