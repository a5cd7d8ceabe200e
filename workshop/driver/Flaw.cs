namespace Korvo.Workshop;

/// <summary>Something wrong on the screen, such as a text that is cut off.</summary>
/// <param name="Place">The names of the objects that contain it, the outermost first.</param>
/// <param name="Text">The text as it is written, with its tags; null for a picture.</param>
public sealed record Flaw(string Place, string Text, string Problem)
{
    public override string ToString() => $"{Place}: {(Text == null ? "" : $"\"{Text}\" ")}{Problem}";
}
