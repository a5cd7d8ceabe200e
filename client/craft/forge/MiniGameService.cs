/*
 * Initialize loads the flag from the preferences; after that, ToggleHints changes the value in
 * memory and the stored one together.
 */
namespace Korvo.MiniGame;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Whether the forge shows hints. The setting is stored on the device.</summary>
public sealed class MiniGameService(IPrefsStorageController prefs) : IInitializable, IDisposable
{
    public SpecialReactiveProperty<bool> IsShowHints { get; } = new();

    /// <summary>
    /// A missing entry reads as 1, so hints are on until they are switched off.
    /// </summary>
    public void Initialize() => IsShowHints.Value = prefs.GetInt(PlayerPrefsConst.IS_SHOW_MINIGAME_HINTS, 1) != 0;

    public void ToggleHints(bool value)
    {
        IsShowHints.Value = value;
        prefs.SaveInt(PlayerPrefsConst.IS_SHOW_MINIGAME_HINTS, value ? 1 : 0);
    }

    public void Dispose() { }
}
