namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>Edits a section of the testers' menu, or a command and its lines.</summary>
public sealed class NewCheatCommandPanel : Component
{
    /// <summary>
    /// Saves or deletes the section or command. Returns false if the name cannot be used.
    /// </summary>
    public delegate bool SaveAction(bool isMenu, string name, IReadOnlyList<string> lines, bool isDeleting);

    [Authored("title")]
    Label _titleText;

    [Authored("field")]
    TextField _nameInputField;

    [Authored("lines")]
    LinesField _commandInputField;

    [Authored("delete")]
    SceneObject _deleteButton;

    bool _isMenu;
    SaveAction _onSaveAction;

    public void Open(bool isMenu, SaveAction onSave)
    {
        _isMenu = isMenu;
        _onSaveAction = onSave;
        _titleText.Text = isMenu ? "Имя раздела (без пробелов и кавычек)" : "Имя команды (без пробелов и кавычек)";
        Object.SetActive(true);
        _deleteButton.SetActive(false);
        _nameInputField.Text = "";
        _commandInputField.Text = "";
        _commandInputField.Object.SetActive(!isMenu);
        _nameInputField.Focus();
    }

    /// <summary>
    /// Edits an existing section or command. The buttons use the name in the field: if the tester changes it, "save"
    /// makes a copy.
    /// </summary>
    public void Open(bool isMenu, SaveAction onSave, string name, IEnumerable<string> lines)
    {
        Open(isMenu, onSave);
        _nameInputField.Text = name;
        _commandInputField.Text = string.Join('\n', lines);
        _nameInputField.Caret = name.Length;
        _deleteButton.SetActive(true);
    }

    public void Save()
    {
        if (_nameInputField.Text == "")
            return;

        _nameInputField.Text = _nameInputField.Text.Replace(' ', '_');
        string[] lines = _commandInputField.Text.Replace("\r\n", "\n").Split('\n');
        bool isSaved = _onSaveAction(_isMenu, _nameInputField.Text, lines, isDeleting: false);
        if (isSaved)
            Close(); // Otherwise, the tester can choose another name.
    }

    public void OnDeleteClick()
    {
        Close();
        _onSaveAction(_isMenu, _nameInputField.Text, lines: [], isDeleting: true);
    }

    public void Close() => Object.SetActive(false);
}
