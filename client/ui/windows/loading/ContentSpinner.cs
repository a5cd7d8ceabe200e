namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Shows a spinner in a new window instead of its content, until the parts have loaded that the window must wait for.
/// </summary>
sealed class ContentSpinner(BaseWindow window, CanvasGroup content, Transform spinner)
{
    /// <summary>Seconds until the content appears even if some parts have not loaded.</summary>
    const float MaxLoadWait = 10;

    /// <summary>The parts that have not loaded yet.</summary>
    readonly List<ILoaderWaiter> _loaders = [];

    public void ShowWhileLoading()
    {
        FindLoaders();
        ShowContent(_loaders.Count == 0);
        if (_loaders.Count > 0)
            Clock.After(MaxLoadWait, ShowIncompleteContent, window, unscaled: true);
    }

    /// <summary>Stops waiting for parts that were hidden since the window was created. They do not load.</summary>
    public void SkipHiddenParts()
    {
        foreach (var loader in _loaders.ToArray())
            if (IsHidden(loader))
                StopWaitingFor(loader);
    }

    static bool IsHidden(ILoaderWaiter loader) => loader is Component { Object.ActiveInHierarchy: false };

    void FindLoaders()
    {
        foreach (var loader in window.Object.GetComponentsInChildren<ILoaderWaiter>())
        {
            // Hidden parts do not load until they are visible.
            if (IsHidden(loader) || !loader.IsNeedWaitLoad || loader.IsLoaded || _loaders.Contains(loader))
                continue;
            _loaders.Add(loader);
            loader.OnLoaded += StopWaitingFor;
        }
    }

    /// <summary>Called when a part has loaded, or will not load. Shows the content after the last one.</summary>
    void StopWaitingFor(ILoaderWaiter loader)
    {
        loader.OnLoaded -= StopWaitingFor;
        bool wasExpected = _loaders.Remove(loader);
        if (!wasExpected || _loaders.Count > 0)
            return;

        FindLoaders(); // Other parts may have appeared meanwhile.
        if (_loaders.Count == 0)
            ShowContent(isLoaded: true);
    }

    void ShowIncompleteContent()
    {
        if (_loaders.Count == 0)
            return;

        var names = _loaders.Select(loader => (loader as Component)?.Name ?? loader.GetType().Name);
        VantorLog.LogError(
            LogCategory.UI,
            $"{window.Name} is shown although these elements have not loaded: {string.Join(", ", names)}."
        );
        foreach (var loader in _loaders)
            loader.OnLoaded -= StopWaitingFor;
        _loaders.Clear();
        ShowContent(isLoaded: true);
    }

    void ShowContent(bool isLoaded)
    {
        content.Alpha = isLoaded ? 1 : 0;
        spinner.Object.SetActive(!isLoaded);
    }
}
