/*
 * Setting the text splits it into an array and shows one field per entry; edits go back into that
 * array, and reading the text joins it again.
 */
namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>A text with several lines. Each line has its own field, and Enter selects the next one.</summary>
public sealed class LinesField : Component
{
    const int FreeLines = 8;

    [Authored("line")]
    ContentReference _line;

    [Authored("column")]
    Transform _column;
    TemplateInstances _fields;
    string[] _lines = [];

    public string Text
    {
        // Empty lines at the end are dropped, including the spare ones; those in between stay.
        get => string.Join('\n', _lines).TrimEnd('\n');
        set
        {
            _lines = [.. value.ReplaceLineEndings("\n").Split('\n'), .. Enumerable.Repeat("", FreeLines)];
            _fields ??= new(_line, _column);
            _fields.Show(_lines.Length, FillLine);
        }
    }

    void FillLine(int index, SceneObject line)
    {
        var field = line.GetComponent<TextField>();
        // The handler keeps this array, so a field filled for an earlier text cannot change a
        // later one.
        var lines = _lines;
        field.Text = lines[index];
        field.Changed += text => lines[index] = text;
        field.Submitted += _ => _fields.All.ElementAtOrDefault(index + 1)?.GetComponent<TextField>().Focus();
    }
}
