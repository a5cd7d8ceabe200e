namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Tools;

/// <summary>Stores on this device which recipes the player wants to craft by hand.</summary>
public sealed class ManualCraftCheckboxesStorage
{
    const string On = "1";
    const string Off = "0";

    /// <summary>Whether the player crafts a recipe by hand, by the id of its template.</summary>
    readonly OrderedDictionary<string, bool> _enabledCheckboxes = [];
    bool _changed;

    static string SAVING_PATH => Path.Combine(Folders.Data, "ManualCraftData", "Checkboxes.txt");

    public void LoadData()
    {
        _enabledCheckboxes.Clear();
        string[] lines = SafeFile.Read(SAVING_PATH, text => text.Split('\n', StringSplitOptions.TrimEntries));
        foreach (string line in lines ?? [])
            if (line.Split(' ') is [var recipe, var value, ..])
                _enabledCheckboxes[recipe] = value == On;
    }

    /// <summary>Returns the setting for a recipe. If there is no setting yet, stores the default value.</summary>
    public bool CheckOrAddRecipe(string recipeId, bool defaultValue)
    {
        if (!_enabledCheckboxes.TryGetValue(recipeId, out bool value))
        {
            value = defaultValue;
            SetStatus(recipeId, defaultValue);
        }
        return value;
    }

    public void SetStatus(string recipeId, bool on)
    {
        _enabledCheckboxes[recipeId] = on;
        _changed = true;
    }

    public void SaveStatus(string recipeId, bool on)
    {
        SetStatus(recipeId, on);
        SaveData();
    }

    public void SaveData()
    {
        var lines = _enabledCheckboxes.Select(checkbox => $"{checkbox.Key} {(checkbox.Value ? On : Off)}\n");
        FileTools.SaveFileString(SAVING_PATH, string.Concat(lines));
        _changed = false;
    }

    public void SaveDataIfChanged()
    {
        if (_changed)
            SaveData();
    }
}
