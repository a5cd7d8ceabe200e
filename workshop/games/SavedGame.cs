namespace Korvo.Workshop;

public sealed class SavedGame
{
    public static string[] Names => ["new"];

    public static SavedGame Named(string name) =>
        Names.Contains(name) ? new() : throw new PlayException($"There is no saved game \"{name}\"; there are {string.Join(", ", Names)}.");

    public void Load(Pair pair) { }
}
