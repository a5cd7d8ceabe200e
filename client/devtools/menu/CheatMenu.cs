namespace Korvo.DevTools;

/// <summary>
/// The sections of the testers' menu with their commands. All of them are aliases of the console: "MainMenu" contains
/// the names of the sections, a section the names of its commands, and a command its lines. Several sections can
/// contain the same command.
/// </summary>
sealed class CheatMenu
{
    public const string MainMenu = "MainMenu";

    readonly QAConsole _console;

    public CheatMenu(QAConsole console)
    {
        _console = console;
        if (Sections.Count == 0)
        {
            // Otherwise, the console would report a missing alias each time the menu opens.
            SetAlias(MainMenu, []);
            console.Save();
        }
    }

    public List<string> Sections => GetEntries(MainMenu);

    /// <summary>Returns the names of a section's commands, or the lines of a command.</summary>
    public List<string> GetEntries(string name) => _console.GetMenuList("set_menu " + name);

    /// <summary>
    /// Adds or replaces a section or a command. Returns false if a section would replace a command or the other way
    /// round, because their aliases would be the same.
    /// </summary>
    /// <param name="owner"><see cref="MainMenu"/> for a section; the section for a command.</param>
    /// <param name="name">It cannot contain spaces or quotation marks, because the console splits words there.</param>
    /// <param name="lines">They cannot contain quotation marks, because the console cannot escape them.</param>
    public bool TrySave(string owner, string name, IEnumerable<string> lines)
    {
        bool isSection = owner == MainMenu;
        bool isTaken = isSection
            ? Sections.Exists(section => GetEntries(section).Contains(name))
            : Sections.Contains(name);
        if (isTaken || name == MainMenu)
            return false;

        var entries = GetEntries(owner);
        if (!entries.Contains(name))
            SetAlias(owner, [.. entries, name]);
        SetAlias(name, isSection ? lines : lines.Select(line => $"\"{line}\""));
        _console.Save();
        return true;
    }

    /// <summary>
    /// Removes a section or a command from its list. The alias stays, because other commands may call it.
    /// </summary>
    public void Delete(string owner, string name)
    {
        SetAlias(owner, GetEntries(owner).Where(entry => entry != name));
        _console.Save();
    }

    void SetAlias(string name, IEnumerable<string> words) =>
        _console.Submit($"alias {name} {string.Join(' ', words)}", noPrint: true);
}
