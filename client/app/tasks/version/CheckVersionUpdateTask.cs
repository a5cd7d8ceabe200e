/*
 * Compares the running version with the one saved at the last start, raises the signal if they
 * differ, then saves the running version and completes, even if raising the signal threw.
 */
namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Raises a signal if the program's version has changed since the last start.</summary>
public sealed class CheckVersionUpdateTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const string VERSION_RESOURCE = "version";
    const string FirstInstall = "0";

    public override void Start()
    {
        base.Start();
        // The assembly's version serves only if the resource is missing; a blank resource yields
        // "".
        string current =
            ContentSystem.LoadBuiltIn<TextAsset>(VERSION_RESOURCE)?.Text.Trim()
            ?? GetType().Assembly.GetName().Version?.ToString()
            ?? "";
        string previous = Prefs.GetString(PlayerPrefsConst.CLIENT_VERSION, FirstInstall);
        bool isFirstInstall = previous == FirstInstall; // Also counts as an update.
        // A start that found no version saved "", so a following start with, say, "1.2" raises no
        // signal.
        bool isPreviousKnown = previous != "";
        if (isPreviousKnown && current != previous)
            try
            {
                _gameMessenger.RaiseEvent(new VersionUpdatedSignal(isFirstInstall));
            }
            catch (Exception e)
            {
                // Only logged, so that the start continues.
                VantorLog.LogError(LogCategory.SYSTEM, $"There is some error on version update! ({e.Message})");
            }

        // Saved even if raising failed, so the same change is not signalled again.
        Prefs.Set(PlayerPrefsConst.CLIENT_VERSION, current);
        TaskComplete();
    }
}
