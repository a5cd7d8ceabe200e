namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>
/// Adds and removes the parts of an item. The player taps three times to add a part, and once to remove one.
/// </summary>
public sealed class AssembleController
{
    /// <summary>The seconds that a part needs for its movement, despite the names.</summary>
    const float DISASSEMBLE_SPEED = 1,
        ASSEMBLE_SPEED = 0.1f;
    const int SUBPARTS_COUNT = 3;

    /// <summary>The distance from which parts arrive and to which they are moved, in metres.</summary>
    const float MoveDistance = 8;

    /// <summary>The seconds after which a removed part counts for the progress.</summary>
    const float StatusDelay = 0.1f;

    readonly SceneObject[] _parts;
    readonly DraggedItem _item;
    int _currentPartIndex;
    int _subPartIndex;
    IDisposable _disassembleStatusDelayTimer;

    public AssembleController(SceneObject[] parts, DraggedItem item)
    {
        _parts = parts;
        _item = item;
    }

    /// <summary>The fraction of the parts that were removed.</summary>
    public float DisassembleProgress { get; private set; }
    public float AssembleProgress =>
        (_subPartIndex + _currentPartIndex * SUBPARTS_COUNT) / (float)(_parts.Length * SUBPARTS_COUNT);

    /// <returns>False if all parts have already been added.</returns>
    public bool TryNextAssembleStep()
    {
        if (_currentPartIndex >= _parts.Length)
            return false;

        _subPartIndex++;
        if (_subPartIndex == SUBPARTS_COUNT)
        {
            var part = _parts[_currentPartIndex];
            _currentPartIndex++;
            _subPartIndex = 0;
            part.Transform.LocalPosition = new(0, 0, MoveDistance);
            part.SetActive(true);
            MoveZ(part, z: 0, ASSEMBLE_SPEED);
        }

        _item.PlayAssembleSound();
        _item.HitShake();
        return true;
    }

    public void NextDisassembleStep()
    {
        // The last step may still wait for its delayed update. Updates the progress now instead.
        _disassembleStatusDelayTimer?.Dispose();
        UpdateDisassembleProgress();
        if (_currentPartIndex == 0)
            return;

        _currentPartIndex--;
        var part = _parts[_currentPartIndex];
        MoveZ(part, MoveDistance, DISASSEMBLE_SPEED).OnComplete(() => part.SetActive(false));
        _disassembleStatusDelayTimer = Clock.After(StatusDelay, UpdateDisassembleProgress, _item);
        _item.HitShake();
        _item.PlayDisassembleSound();
    }

    /// <summary>Shows an item that is still whole. Called before the player takes it apart.</summary>
    public void ShowAllParts() => ShowAllParts(show: true);

    /// <summary>Hides the parts that the player will add.</summary>
    public void HideAllParts() => ShowAllParts(show: false);

    public void ShowAllParts(bool show)
    {
        foreach (var part in _parts)
            part.SetActive(show);
        _currentPartIndex = show ? _parts.Length : 0;
        _subPartIndex = 0;
        UpdateDisassembleProgress();
    }

    void UpdateDisassembleProgress() => DisassembleProgress = 1 - AssembleProgress;

    static Motion MoveZ(SceneObject part, float z, float seconds)
    {
        var transform = part.Transform;
        return transform.MoveLocalTo(transform.LocalPosition with { Z = z }, seconds);
    }
}
