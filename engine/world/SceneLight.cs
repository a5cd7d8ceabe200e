namespace Korvo.Engine;

/// <summary>Lights the scene that it stands in. Of several, the one enabled last does.</summary>
public sealed class SceneLight : Component
{
    static readonly List<SceneLight> Live = [];

    public Mood Mood { get; set; } = Mood.Day;

    public static Mood Current => Live.Count > 0 ? Live[^1].Mood : Mood.Day;

    protected override void OnEnabled() => Live.Add(this);

    protected override void OnDisabled() => Live.Remove(this);
}
