namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo;
using Korvo.Buildings.Animals;
using Korvo.Engine;

/// <summary>
/// The snow on a building, and the animations of its upgrades. At the start of an upgrade, scaffolds move down to the
/// building. At the end, they move up, and the next level replaces the building.
/// </summary>
public sealed class BuildingFx : Component
{
    [Authored]
    List<ScafoldData> _scafolds = [];

    [Authored]
    List<ParticleData> _startParticles = [];

    [Authored]
    List<ParticleData> _finishParticles = [];

    [Authored]
    BuildingSwapType _swapType;

    /// <summary>
    /// The part of the building that moves away, and is then hidden, when the next level replaces the building.
    /// Required if <see cref="_swapType"/> is <see cref="BuildingSwapType.Animation"/>.
    /// </summary>
    [Authored, Optional]
    SceneObject _buildingObject;

    /// <summary>How far the old building moves up.</summary>
    [Authored]
    float _buildingMoveDistance;

    /// <summary>How far above its final position the new building starts.</summary>
    [Authored]
    float _otherBuildingMoveDistance;

    [Authored]
    float _buildingMoveTime;

    [Authored]
    float _buildingSwapDelay;

    [Authored]
    Ease _easeType;

    [Authored, Optional]
    AnimalsInBuilding _animals;

    Sequence _animationSequence;

    [Unused]
    Vector3 _lastBuildingPosition;

    IEnumerable<ParticleData> AllParticles =>
        _startParticles.Concat(_finishParticles).Where(particles => particles.FxObject);

    protected override void Created() => InitScript();

    public void InitScript()
    {
        InitScafolds();
        DisableParticles();
    }

    public void InitScafolds() => _scafolds.ForEach(scaffold => scaffold.InitPosition());

    public void DisableParticles()
    {
        foreach (var particles in AllParticles)
            particles.FxObject.SetActive(false);
    }

    public void InstantShowScafolds() => _scafolds.ForEach(scaffold => scaffold.InstantShow());

    public void PlayStartUpgradeAnimation()
    {
        var sequence = StartSequence(_startParticles, DisableParticles);
        foreach (var scaffold in _scafolds)
        {
            scaffold.InstantHide(); // Also moves it up to where its animation starts.
            scaffold.ScafoldObject.SetActive(true);
            Move(sequence, scaffold, scaffold.GetShowPosition(), scaffold.ShowAnimation);
        }
    }

    /// <param name="otherBuildingObject">The building of the next level.</param>
    public void PlayFinishUpgradeAnimation(
        SceneObject otherBuildingObject,
        Action onBuildingsSwapped,
        Action onComplete
    )
    {
        var sequence = StartSequence(_finishParticles, onComplete);
        otherBuildingObject.SetActive(false);
        foreach (var scaffold in _scafolds)
        {
            float endTime = scaffold.HideAnimation.DelayTime + scaffold.HideAnimation.AnimationTime;
            Move(sequence, scaffold, scaffold.GetHidePosition(), scaffold.HideAnimation)
                .InsertCallback(endTime, scaffold.InstantHide);
        }

        if (_swapType == BuildingSwapType.Animation)
            MoveBuildings(sequence, otherBuildingObject, onBuildingsSwapped);
        else
            SwapInstantly(sequence, otherBuildingObject, onBuildingsSwapped);
    }

    void SwapInstantly(Sequence sequence, SceneObject newBuilding, Action onSwapped) =>
        sequence.InsertCallback(
            _buildingSwapDelay,
            () =>
            {
                newBuilding.OrNull()?.SetActive(true);
                HideAnimals();
                _buildingObject.OrNull()?.SetActive(false);
                onSwapped?.Invoke();
            }
        );

    /// <summary>Moves the old building away, and the new one to its place at the same time.</summary>
    void MoveBuildings(Sequence sequence, SceneObject newBuilding, Action onSwapped)
    {
        var newFx = newBuilding.GetComponent<BuildingFx>();
        newFx?.UnparentAnimals();
        newFx?.SetAnimalsAnims(_animals);
        newFx?.HideAnimals();

        var oldTransform = _buildingObject.Transform;
        var oldEnd = oldTransform.Position + _buildingMoveDistance * Vector3.UnitY;
        var newTransform = newBuilding.Transform;
        var newEnd = newTransform.Position;
        newTransform.Position += _otherBuildingMoveDistance * Vector3.UnitY;

        sequence
            .InsertCallback(
                _buildingSwapDelay,
                () =>
                {
                    newBuilding.OrNull()?.SetActive(true);
                    newFx?.ShowAnimals();
                    HideAnimals();
                }
            )
            .Insert(_buildingSwapDelay, oldTransform.MoveTo(oldEnd, _buildingMoveTime, _easeType))
            .Insert(_buildingSwapDelay, newTransform.MoveTo(newEnd, _buildingMoveTime, _easeType))
            .InsertCallback(
                _buildingSwapDelay + _buildingMoveTime,
                () =>
                {
                    _buildingObject.OrNull()?.SetActive(false);
                    newFx?.ReturnParentAnimals();
                    onSwapped?.Invoke();
                }
            );
    }

    // ---- the building's animals, if there are any ----

    public void UnparentAnimals() => _animals.OrNull()?.Unparent();

    public void SetAnimalsAnims(AnimalsInBuilding animalsInBuilding) =>
        _animals.OrNull()?.SetAnimalsAnims(animalsInBuilding);

    public void HideAnimals() => _animals.OrNull()?.Hide();

    public void ShowAnimals() => _animals.OrNull()?.Show();

    public void ReturnParentAnimals() => _animals.OrNull()?.ReturnParent();

    /// <summary>
    /// Returns the time after which all animations and particles have ended, in seconds. The start and the end of an
    /// upgrade both take this long.
    /// </summary>
    public float GetMaxDuration()
    {
        float duration = _buildingSwapDelay + _buildingMoveTime;
        foreach (var scaffold in _scafolds)
        foreach (var move in new[] { scaffold.ShowAnimation, scaffold.HideAnimation })
            duration = Math.Max(duration, move.DelayTime + move.AnimationTime);

        foreach (var particles in AllParticles)
        foreach (var system in particles.FxObject.GetComponentsInChildren<ParticleSystem>())
            duration = Math.Max(duration, particles.DelayTime + system.StartDelay + system.Duration);
        return duration;
    }

    public void UpdateSelectedLayer(bool isNeedApplyFaderLayer)
    {
        int layer = LayerNames.GetLayer(isNeedApplyFaderLayer ? "SelectedBuilding" : "Default");
        foreach (var scaffold in _scafolds)
            scaffold.ScafoldObject.Layer = layer;
        foreach (var particles in AllParticles)
            particles.FxObject.SetLayerRecursively(layer);
    }

    public void EnableSnow(
        Texture snowTexture,
        Vector2 textureOffset,
        Vector2 textureTiling,
        float snowValue,
        Color snowColor
    )
    {
        foreach (var renderer in Object.GetComponentsInChildren<MeshRenderer>())
        foreach (var material in renderer.Materials)
        {
            material.SetKeyword("_SNOW_ENABLE");
            material.SetFloat("_SnowEnable", 1);
            material.SetFloat("_SnowCaps", renderer.Bounds.Max.Y);
            material.SetFloat("_SnowValue", snowValue);
            material.SetColor("_SnowColor", snowColor);
            material.SetTexture("_SnowTexture", snowTexture);
            material.SetTextureTransform("_SnowTexture", textureTiling, textureOffset);
        }
    }

    [Unused]
    public void SaveLastPosition()
    {
        if (_buildingObject)
            _lastBuildingPosition = _buildingObject.Transform.Position;
        _scafolds.ForEach(scaffold => scaffold.SavePosition());
    }

    [Unused]
    public void RestoreLastPosition()
    {
        if (_buildingObject)
            _buildingObject.Transform.Position = _lastBuildingPosition;
        _scafolds.ForEach(scaffold => scaffold.RestoreSavedPosition());
    }

    /// <summary>Starts an animation with particles. Stops the running one, which also calls its onEnd.</summary>
    Sequence StartSequence(List<ParticleData> particles, Action onEnd)
    {
        _animationSequence?.Kill();
        var sequence = new Sequence()
            .OwnedBy(this)
            .InsertCallback(GetMaxDuration(), () => { }) // An empty call at the end gives the sequence its full length.
            .OnEnd(() =>
            {
                _animationSequence = null;
                if (IsAlive)
                    onEnd?.Invoke();
            });
        _animationSequence = sequence;
        foreach (var entry in particles.Where(entry => entry.FxObject))
            sequence.InsertCallback(
                entry.DelayTime,
                () =>
                {
                    entry.FxObject.SetActive(true);
                    entry.FxObject.GetComponent<ParticleSystem>()?.Play();
                }
            );
        return sequence;
    }

    static Sequence Move(Sequence sequence, ScafoldData scaffold, Vector3 end, AnimationData move) =>
        sequence.Insert(
            move.DelayTime,
            scaffold.ScafoldObject.Transform.MoveTo(end, move.AnimationTime, move.EaseType)
        );
}

public enum BuildingSwapType
{
    Instant = 0,
    Animation = 1,
}

/// <summary>Particles of an animation, and their delay in seconds.</summary>
public sealed class ParticleData
{
    [Authored("object")]
    public SceneObject FxObject;

    [Authored]
    public float DelayTime;
}
