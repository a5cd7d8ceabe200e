namespace Korvo.Engine;

/// <summary>
/// All sound of the game: banks are loaded here, their events asked for by name, and groups of sounds made louder and
/// quieter. Without <see cref="Speakers"/> everything behaves the same, only that nobody hears it.
/// </summary>
public static class Mixer
{
    /// <summary>Samples a second, of the banks and of the mix.</summary>
    public const int Rate = 24000;

    /// <summary>The group that all sounds belong to.</summary>
    public const string Master = "bus:/";

    /// <summary>Seconds; anything shorter would be heard as a click.</summary>
    internal const float ShortestFade = 0.005f;
    const int MostVoices = 64;
    const float LoudestPlain = 0.7f;

    static readonly Dictionary<string, SoundBank> Banks = [];
    static readonly Dictionary<string, (SoundBank Bank, SoundEvent Event)> Events = [];
    static readonly Dictionary<string, SoundGroup> Groups = [];
    static readonly List<Sound> Playing = [];
    static readonly Voice[] Voices = [.. Enumerable.Range(0, MostVoices).Select(_ => new Voice())];
    static volatile bool _isHeard;

    /// <summary>Where placed sounds are heard from.</summary>
    public static Transform Listener { get; set; }

    /// <summary>Silences everything, whatever the volumes are.</summary>
    public static bool IsMuted { get; set; }

    /// <summary>Whether anybody asks for what is mixed. Set by the speakers, on their own thread.</summary>
    internal static volatile bool HasSpeakers;

    // ---- banks and their sounds ----

    /// <summary>From now on the events of the bank can be played.</summary>
    /// <exception cref="ContentException">The bank is damaged.</exception>
    public static void LoadBank(string name, byte[] bytes)
    {
        var bank = SoundBank.Read(name, bytes);
        UnloadBank(name);
        Banks[name] = bank;
        foreach (var e in bank.Events)
            Events[e.Name] = (bank, e);
    }

    /// <summary>Ends its sounds; whoever still holds one finds it invalid.</summary>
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

    /// <summary>The copies of a bank's events that somebody holds, by "bank:/" and the bank's name.</summary>
    public static IEnumerable<Sound> SoundsIn(string path) =>
        path.StartsWith("bank:/", StringComparison.Ordinal) && Banks.TryGetValue(path["bank:/".Length..], out var bank)
            ? bank.Sounds.ToArray()
            : [];

    /// <summary>A copy of an event, ready to be started; null if no loaded bank has it.</summary>
    public static Sound Create(EventReference reference) =>
        reference.IsNull || !Events.TryGetValue(reference.Path, out var found)
            ? null
            : new(found.Bank, found.Event, [Group(Master), .. found.Event.Groups.Select(Group)]);

    // ---- volumes ----

    /// <summary>From 0 to 1, for a group such as "bus:/" or "vca:/MUSIC".</summary>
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

    /// <summary>Null when too much is heard already.</summary>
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

    /// <summary>Until the speakers are ready, sounds pass unheard.</summary>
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
    /// Called by the speakers, on their own thread, for the next samples: left and right in turn, from -1 to 1.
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

    /// <summary>Bends what would be too loud back below 1.</summary>
    static float Soften(float sample)
    {
        float over = Math.Abs(sample) - LoudestPlain;
        return over <= 0
            ? sample
            : MathF.CopySign(LoudestPlain + (1 - LoudestPlain) * MathF.Tanh(over / (1 - LoudestPlain)), sample);
    }

    /// <summary>Ends all sounds and forgets the banks. The player's volumes stay.</summary>
    internal static void Reset()
    {
        foreach (string bank in Banks.Keys.ToArray())
            UnloadBank(bank);
        Listener = null;
        IsMuted = false;
    }
}
