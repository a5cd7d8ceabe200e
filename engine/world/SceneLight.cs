namespace Korvo.Engine;

/// <summary>Defines the lighting of the scene. If there are several, the one that was enabled last applies.</summary>
public sealed class SceneLight : Component
{
    static readonly List<SceneLight> Live = [];

    readonly List<(Component Who, Mood Mood, float Share)> _veils = [];
    Mood _mood = Mood.Day;
    Mood _shown = Mood.Day;

    public Mood Mood
    {
        get => _mood;
        set
        {
            _mood = value;
            Mix();
        }
    }

    public static Mood Current => Live.Count > 0 ? Live[^1]._shown : Mood.Day;

    /// <summary>
    /// Blends the lighting with another one, such as for a cloud or the evening. An amount of 0 removes the blend.
    /// </summary>
    public void Veil(Component who, Mood mood, float share)
    {
        // A blend keeps its position in the list, because the result depends on their order.
        int place = _veils.FindIndex(veil => veil.Who == who);
        if (place < 0)
            _veils.Add((who, mood, share));
        else if (share > 0)
            _veils[place] = (who, mood, share);
        else
            _veils.RemoveAt(place);
        Mix();
    }

    void Mix()
    {
        _shown = _mood;
        foreach (var (_, mood, share) in _veils)
            _shown = _shown.Towards(mood, share);
    }

    protected override void OnEnabled() => Live.Add(this);

    protected override void OnDisabled() => Live.Remove(this);
}
