namespace Fernwick;

/// <summary>Saves that the lesson is over for good. The lesson doesn't come again, even if the player leaves during its remaining steps.</summary>
public sealed class SaveCurrTutorial : ATreeTask
{
    protected override bool EndsWithScreen => false;

    protected override void OnStart()
    {
        if (!TutorialManager.IsEnabled) return;
        Status = TreeStatus.Running;
        TutorialManager.I.SaveCurrTutorial(() => Status = TreeStatus.Success, () => Status = TreeStatus.Failure);
    }
}

public enum Deed
{
    None, Cracker, StarBomb, Join, TakeAlong, HardLevel, Spawn, Merge, HoldThing, Deliver, NewIsland, PuzzlePiece, Jigsaw, Bingo,
}

public abstract class ADeedTask : ATreeTask
{
    Deed _deed = Deed.None;

    /// <summary>True if the player has done `_deed`. Most deeds leave a trace in the record:
    /// a merge, for example, gives experience to a spawner.</summary>
    protected bool IsDone(PlayerView player) => _deed switch
    {
        Deed.Cracker => Global.Notes!.litPowerUps.Exists(static lit => lit is PowerUpType.Line or PowerUpType.Line_Line),
        Deed.StarBomb => Global.Notes!.madePowerUps.Contains(PowerUpType.Area),
        Deed.Join => LevelCaptions.HasJoinedPowerUps,
        Deed.TakeAlong => Global.Notes!.hasTakenAlong,
        Deed.HardLevel => LevelStarts.HasWonHardLevel(player),
        Deed.Spawn => player.MergeData!.spawnerUserDataList.Exists(static spawner => spawner.spawnElementIDArrayIndex >= 0),
        Deed.Merge => player.MergeData!.spawnerUserDataList.Exists(static spawner =>
            spawner.curExp > 0 || DataManager.I.GetMergeSpawnerData(spawner.ID) is { Stage_Cooked: > 1 }),
        Deed.HoldThing => Global.Notes!.hasHeldThing,
        Deed.Deliver => player.MergeData!.mergeBaseElementDataList.Exists(element => IsOwnLandmark(element)
            || element.GetSpecialProperty<MEP_ConsumeElementID>() is { } wishes && wishes.consumeElementIDList.Count
                < DataManager.I.GetEpisodeMergeGoalData(player.MergeData.currentEpisodeID, element.ID)?.consumeElementIDs.Length),
        Deed.NewIsland => player.FarthestEpisodeID > 1,
        Deed.PuzzlePiece => player.EpisodePuzzleDataList.Exists(static puzzle => puzzle.GetPuzzlePieceCount() > 0),
        Deed.Jigsaw => player.EpisodePuzzleDataList.Exists(static puzzle => puzzle.GetPuzzlePieceInPlaceCount() > 0),
        Deed.Bingo => player.BingoMissionData?.GetPlayingMissionData() is not null,
        _ => false,
    };

    /// <summary>True for a building that the player has finished. False for the ship, which lies there from the beginning.</summary>
    static bool IsOwnLandmark(MergeBaseElementData element) =>
        MergeIDs.IsLandmark(element.ID) && element.ID != Global.MergePlay.Constants.mergeShipElementID;
}

/// <summary>Ends the lesson for good before it shows anything, if the player has already done what it teaches.</summary>
public sealed class EndIfDone : ADeedTask
{
    protected override void OnStart()
    {
        if (!IsDone(Global.Player!)) return;
        Status = TreeStatus.Running;
        TutorialManager.I.SaveCurrTutorial(Fail, Fail);
    }

    void Fail() => Status = TreeStatus.Failure;
}

/// <summary>Succeeds if the player has done `_deed`. Used to skip a text that only other players need.</summary>
public sealed class HasDone : ADeedTask
{
    protected override void OnStart()
    {
        if (!IsDone(Global.Player!)) Status = TreeStatus.Failure;
    }
}

/// <summary>Waits until the player has done `_deed`, no matter how.</summary>
public sealed class WaitDeed : ADeedTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => IsDone(Global.Player!) ? TreeStatus.Success : TreeStatus.Running;
}

/// <summary>Ends a lesson that waits for one certain touch, after the second tap beside the highlighted place. The first tap only makes the finger
/// jump; so do taps very close to the place, and taps before the lesson could be read.</summary>
public sealed class SkipOnTapsAside : ATreeTask
{
    const int MostTaps = 2;

    /// <summary>Width of a finger, in units of the screen.</summary>
    const float Finger = 70;

    /// <summary>If false, taps never end the lesson, and a lesson that was ended by the back key comes again at the next visit.</summary>
    bool _isForGood = true;

    /// <summary>Cells of the level's board that count as highlighted. Null: the bright places of the dark screen count.</summary>
    SharedCoordList? _coordList = null;
    int _taps;
    double _start;

    protected override void OnStart()
    {
        (Status, _taps, _start) = (TreeStatus.Running, 0, World.Clock.Now);
        TutorialManager.I.EndsForGood = _isForGood;
    }

    protected override TreeStatus OnUpdate()
    {
        if (!World.Input.WentDown || TopDimmer.I.IsEnabled() || IsInLight(World.Input.PointerPosition)) return TreeStatus.Running;
        var isDeliberate = World.Clock.Now - _start >= TutorialManager.SecondsToSee && !IsNearLight(World.Input.PointerPosition);
        if (!_isForGood || !isDeliberate || ++_taps < MostTaps) World.FindTag(TutorialTags.Finger)?.Get<FingerController>()?.Hop();
        else TutorialManager.I.Leave();
        return TreeStatus.Running;
    }

    protected override void OnEnd() => TutorialManager.I?.EndsForGood = true;

    bool IsNearLight(Vector2 point)
    {
        var (reach, screen) = (Finger * UIManager.I.Canvas.Node.Scale.X, Box.FromCorners(Vector2.Zero, World.Screen.Size));
        for (var angle = 0f; angle < MathF.Tau; angle += MathF.Tau / 16)
        {
            var beside = point + reach * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            if (screen.Contains(beside) && IsInLight(beside)) return true;
        }
        return false;
    }

    bool IsInLight(Vector2 point)
    {
        if (_coordList is null) return !World.Root.FindAll<Curtain>(false).Exists(IsDarkAt);
        var level = World.Get<InGameManager>();
        return _coordList.Get(Tree).Contains(level.Board.GetCoord(level.CameraManager.Camera_Board.ToWorld(point)));

        bool IsDarkAt(Curtain curtain) => curtain.Enabled && curtain.Hits(curtain.Node.ToLocal(point));
    }
}
