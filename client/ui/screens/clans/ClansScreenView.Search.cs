/*
 * Runs the clan search and switches between the loading, empty and result views. A search starts
 * from the button, from submitting the field or from leaving it with Enter, and SearchClanByName
 * sends it if the name is long enough. _runningSearch holds the name last searched for, and
 * replies with another name are dropped. A timer ends a search that takes too long. Clearing the
 * field resets the search at once. PrepareSearch must run on each show, as StopSearch removes the
 * handlers on hide.
 */
namespace Korvo.UI.Windows;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

// The search for clans. Until the player searches, the list contains clans that suit him.
partial class ClansScreenView
{
    const int MinSearchLength = 3;
    const float SearchTimeout = 5;

    [Authored("search")]
    TextField _searchField;

    [Authored("searchPower")]
    TextField _searchPower;

    [Authored("searchOpen")]
    Toggle _searchFreeEnter;

    [Authored("searchLanguage")]
    Dropdown _searchLanguage;

    [Authored("searchButton")]
    Button _searchButton;

    [Authored("searching")]
    SceneObject _loadingSearchObject;

    [Authored("nothing")]
    SceneObject _emptyResultObject;

    [Authored("found")]
    SceneObject _resultObject;

    IDisposable _searchTimer;
    /// <summary>
    /// The name whose reply is awaited or shown; null after a reset, so that late replies match
    /// nothing.
    /// </summary>
    string _runningSearch;

    void PrepareSearch()
    {
        _searchLanguage.SetLanguages();
        _searchPower.AllowOnlyDigits();
        _searchField.Submitted += Submit;
        _searchField.FocusLost += EndEdit;
        _searchField.Changed += OnSearchInputValueChanged;
        RunWhenHidden(StopSearch);
        // Sets the button for the text left from the last show. If the field is empty, this also
        // resets the search.
        OnSearchInputValueChanged(_searchField.Text);
        if (_loadingSearchObject.ActiveSelf)
            ResetSearch(); // The search was interrupted, so its reply is ignored.
    }

    void StopSearch()
    {
        _searchTimer?.Dispose();
        _searchField.Submitted -= Submit;
        _searchField.FocusLost -= EndEdit;
        _searchField.Changed -= OnSearchInputValueChanged;
    }

    void Submit(string text) => SearchOrReset(activateInput: false);

    /// <summary>
    /// The field also loses focus when the player taps elsewhere, so the key is checked. After a
    /// search by Enter the field takes the focus back.
    /// </summary>
    void EndEdit(string text)
    {
        if (PlayerInput.WasKeyPressedOrRepeated(Key.Enter))
            SearchOrReset(activateInput: true);
    }

    public void SearchOrReset(bool activateInput)
    {
        if (_searchField.Text == "")
        {
            ResetSearch();
            return;
        }

        // A text of 1 or 2 characters sends nothing, but the field can still get the focus back.
        SearchClanByName();
        if (activateInput)
            _searchField.Focus();
    }

    public void SearchClanByName()
    {
        string name = _searchField.Text;
        if (name.Length < MinSearchLength)
            return;

        // Set before the request, because OnSearchCompleted drops a reply whose name differs from
        // it, even one that came at once.
        _runningSearch = name;
        ShowResult(_loadingSearchObject);
        StartTimer(name);
        _clans.SearchClans(
            new()
            {
                Name = name,
                FreeEnter = _searchFreeEnter.IsOn,
                Language = _searchLanguage.GetSelectedLanguage(),
                MinimalPower = _searchPower.GetNumber(),
            },
            OnSearchCompleted,
            name
        );
    }

    /// <summary>If the server does not answer in time, the search ends without a result.</summary>
    void StartTimer(string name)
    {
        // A new search replaces the timer of the previous one, which would otherwise still fire
        // for the old name.
        _searchTimer?.Dispose();
        _searchTimer = Clock.After(SearchTimeout, () => _clans.EmitEmptySearchResult(name), this, unscaled: true);
    }

    /// <summary>Shows the result, unless the player has started another search since.</summary>
    void OnSearchCompleted(SearchClanResultModel reply, string name)
    {
        // If the player searches for "wolf" and then "wolves", the reply for "wolf" no longer
        // matches and is dropped. The name stays set after a reply, so a later one with the same
        // name is still shown.
        if (!IsAlive || name != _runningSearch)
            return;

        _searchTimer?.Dispose();
        // A missing reply or list counts as an empty result.
        ShowResult(reply?.SearchResult is { Count: > 0 } ? _resultObject : _emptyResultObject);
        Raise(UPDATE_CLANS_UI);
    }

    void OnSearchInputValueChanged(string text)
    {
        // "ab" leaves the button disabled and "abc" enables it. SearchClanByName repeats the
        // check, because submitting the field does not go through the button.
        _searchButton.Interactable = text.Length >= MinSearchLength;
        if (text == "")
            ResetSearch();
    }

    public void ResetSearch()
    {
        _runningSearch = null;
        _searchTimer?.Dispose();
        ShowResult(_resultObject);
        _storage.ResetSearch();
    }

    void ShowResult(SceneObject part) => part.ActivateOnly(_loadingSearchObject, _emptyResultObject, _resultObject);
}
