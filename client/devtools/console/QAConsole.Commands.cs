namespace Korvo.DevTools;

using System.Globalization;

/// <summary>The commands that the console executes itself.</summary>
public sealed partial class QAConsole
{
    const int MinLines = 10;

    readonly Dictionary<string, Action<List<string>>> _additionalCommands = [];

    /// <summary>
    /// Executes a command. Returns false if the command is unknown. If only its arguments are invalid, returns true.
    /// </summary>
    /// <param name="callsCount">How deeply this call of an alias or a bind is nested. The depth is limited.</param>
    bool Execute(List<string> words, int callsCount, CommandRun run)
    {
        var command = words[0];
        var arguments = words[1..];
        string first = arguments.FirstOrDefault();
        switch (command)
        {
            case "binds_on":
                _bindsOn = first == null ? !_bindsOn : first != "0";
                if (first == null)
                    Print($"binds_on {(_bindsOn ? 1 : 0)}");
                break;
            case "max_visible_strings":
                if (arguments.Count != 1 || !IsInteger(first, out int visible))
                    break;
                _maxVisibleStrings = Math.Max(visible, MinLines);
                ResizeWindow();
                break;
            case "max_strings":
                if (arguments.Count == 1 && IsInteger(first, out int kept))
                    _maxStrings = Math.Max(kept, MinLines);
                break;
            case "exec_bind":
                if (arguments.Count == 1 && _binds.TryGetValue(first, out string line))
                    Submit(line, noPrint: false, callsCount + 1, run);
                else
                    Print("bind not found");
                break;
            case "set_menu":
                SetMenu(first);
                break;
            case "debug":
                if (first == null) // Unlike "binds_on", this does not switch.
                    Print($"debug {(_debug ? 1 : 0)}");
                else
                    _debug = first != "0";
                break;
            case "stop_timers":
                _timers.Clear(); // Also stops them, because the console itself runs them.
                break;
            case "alias":
                if (first == null)
                    Print("set alias error");
                else
                    _aliases[first] = arguments[1..]; // Without entries, the alias counts as deleted.
                break;
            case "all_binds":
                foreach (var (key, bound) in _binds)
                    Print($"[{key}] \"{bound}\"");
                break;
            case "all_aliases":
                foreach (var (name, entries) in _aliases.Where(alias => alias.Value.Count > 0))
                    Print($"{{{name}}}{string.Concat(entries.Select(entry => $"\"{entry}\""))}");
                break;
            case "bind":
                if (arguments is [var boundKey, var boundLine])
                    _binds[boundKey] = boundLine;
                else
                    Print("set bind error");
                break;
            case "repeat":
                if (
                    arguments is not [var repeated, var times, var interval]
                    || !IsInteger(times, out int count)
                    || !IsInteger(interval, out int pause)
                )
                    break;
                // The lines do not call each other, so each of them starts to count at 0. RunAfter ends the run if it
                // gets too many timers.
                for (int i = 0; i < count && !run.IsOver; i++)
                    RunAfter(i * (pause / 1000.0), () => Submit(repeated, noPrint: true, callsCount: 0, run), run);
                break;
            case var _ when _additionalCommands.TryGetValue(command, out var act):
                act(arguments);
                break;
            case var _ when _aliases.TryGetValue(command, out var entries) && entries.Count > 0:
                RunAlias(entries, callsCount, run);
                break;
            default:
                if (_debug)
                    Print($"\"{command}\" unknown command");
                return false;
        }
        return true;
    }

    static bool IsInteger(string text, out int value) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value);

    void SetMenu(string alias)
    {
        if (alias == null)
        {
            Print("set menu error");
            return;
        }
        _menuList.Clear();
        if (_aliases.TryGetValue(alias, out var entries))
            _menuList.AddRange(entries);
        else
            Print("set menu error alias not found");
    }

    /// <param name="line">"set_menu", followed by the name of an alias.</param>
    /// <returns>The entries of that alias.</returns>
    public List<string> GetMenuList(string line)
    {
        Submit(line);
        return [.. _menuList];
    }
}
