namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>./drive: plays a saved game by a script.</summary>
public static class Program
{
    static readonly string Games = string.Join(", ", SavedGame.Names);

    static readonly string Help = $"""
        ./drive GAME 'STEP; STEP; ...' [--data FOLDER [--beside FOLDER]]

        Plays a saved game ({Games}) from the town on. With --data it is left there for ./play --data.
        With --beside it is that of one more player on the server of a game that was left there.

        {Script.Help}
        """;

    public static int Main(string[] args)
    {
        var output = Console.Out;
        if (args is [] or ["--help"])
        {
            output.WriteLine(Help);
            return 0;
        }
        Console.SetOut(TextWriter.Null); // The client's own console says much, and its errors end the walk anyway.
        try
        {
            string beside = null;
            if (args is [.., "--data", _, "--beside", var other])
            {
                args = args[..^2];
                beside = Path.GetFullPath(other);
            }
            var (text, data) = args[1..] switch
            {
                [] => ("list", null),
                [.., "--data"] or [.., "--data", ""] => throw new PlayException(
                    "--data needs a folder; see ./drive --help."
                ),
                [var steps] => (steps, null),
                ["--data", var folder] => ("", Path.GetFullPath(folder)),
                [var steps, "--data", var folder] => (steps, Path.GetFullPath(folder)),
                _ => throw new PlayException("Write the steps as one text in quotes; see ./drive --help."),
            };
            var script = new Script(text, output);
            using var screen = VirtualScreen.WhereNeeded();
            new Walk(args[0]) { Data = data, Beside = beside }.Through(script.Run);
            return 0;
        }
        catch (Exception e)
            when (e
                    is PlayException
                        or TimeoutException
                        or ContentException
                        or WindowException
                        or IOException
                        or UnauthorizedAccessException
            )
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }
}
