namespace Korvo.Tests.Desktop;

using System.Reflection;
using System.Text.RegularExpressions;

/// <summary>The package contains only the necessary parts of .NET. <c>./package</c> also checks its result.</summary>
public sealed class PackageTests
{
    [Fact]
    public void The_package_leaves_out_no_part_of_dotnet_that_the_game_refers_to()
    {
        // The package leaves out each part of .NET whose name matches the regular expression in <Unused>.
        string root = Path.GetDirectoryName(ContentBuilder.Program.FindContentFolder());
        string targets = File.ReadAllText(Path.Combine(root, "Directory.Build.targets"));
        string pattern = Regex.Match(targets, "<Unused>(.+?)</Unused>", RegexOptions.Singleline).Groups[1].Value;
        var leftOut = new Regex(pattern);
        Assert.Matches(leftOut, "Microsoft.VisualBasic"); // An expression that matches nothing would find no mistake.

        // The program, its server, and then all of our assemblies and libraries that they need. The parts of .NET are
        // not searched, because they also refer to parts that the game never uses.
        List<string> searched = ["korvo", "Korvo.LocalServer"];
        var missing = new List<string>();
        for (int i = 0; i < searched.Count; i++)
            foreach (var reference in Assembly.Load(searched[i]).GetReferencedAssemblies())
            {
                string name = reference.Name;
                if (leftOut.IsMatch(name))
                    missing.Add($"{searched[i]} needs {name}.");

                bool isPartOfDotNet = !File.Exists($"{AppContext.BaseDirectory}/{name}.dll");
                if (!isPartOfDotNet && !searched.Contains(name))
                    searched.Add(name);
            }

        Assert.True(searched.Count > 10, "Most of the game's assemblies were not found.");
        Assert.Empty(missing);
    }
}
