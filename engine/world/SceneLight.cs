namespace Korvo.Engine;

/// <summary>Defines the lighting of the scene. If there are several, the one that was enabled last applies.</summary>
public sealed class SceneLight : Component
{
    static readonly List<SceneLight> Live = [];

    readonly List<(Component Who, Mood Mood, float Share)> _blends = [];
    Mood _mood = Mood.Day;
    Mood _shown = Mood.Day;

    public Mood Mood
    {
        get => _mood;
        set
        {
            _mood = value;
            UpdateBlended();
        }
    }

    public static Mood Current => Live.Count > 0 ? Live[^1]._shown : Mood.Day;

    /// <summary>
    /// Blends the lighting with another one, such as for a cloud or the evening. An amount of 0 removes the blend.
    /// </summary>
    public void Veil(Component source, Mood mood, float amount)
    {
        // A blend keeps its position in the list, because the result depends on their order.
        int place = _blends.FindIndex(veil => veil.Who == source);
        if (place < 0)
            _blends.Add((source, mood, amount));
        else if (amount > 0)
            _blends[place] = (source, mood, amount);
        else
            _blends.RemoveAt(place);
        UpdateBlended();
    }

    void UpdateBlended()
    {
        _shown = _mood;
        foreach (var (_, mood, share) in _blends)
            _shown = _shown.Lerp(mood, share);
    }

    protected override void OnEnabled() => Live.Add(this);

    protected override void OnDisabled() => Live.Remove(this);
}
