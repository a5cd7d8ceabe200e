namespace Korvo.Workshop;

/// <summary>Something on the screen that no player should see.</summary>
/// <param name="Place">The names of the objects that it is in, the outermost first.</param>
/// <param name="Text">As it was to be shown, with its tags; null for a picture.</param>
public sealed record Flaw(string Place, string Text, string Fault)
{
    public override string ToString() => $"{Place}: {(Text == null ? "" : $"\"{Text}\" ")}{Fault}";
}
