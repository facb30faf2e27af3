namespace Fernwick;

/// <summary>A list of players by place. The player's own row lies above the others and is always visible: if its place is out of sight, the row stays
/// at the upper or lower edge. When the place changes, the row moves past all rivals between the old place and the new one.</summary>
public sealed class UIScrollRankingList : AUIScrollList<UIScrollRankingListUnit, RankingRow>
{
    const float StartSeconds = 0.5f, LiftSeconds = 0.12f, SetDownSeconds = 0.2f, Lift = 1.04f;

    /// <summary>`SecondsForFirst`: time in which the row moves by one place. `SecondsForNext`: added for each further place.
    /// `MostSeconds`: longest time.</summary>
    const float SecondsForFirst = 0.6f, SecondsForNext = 0.14f, MostSeconds = 2.4f;

    UIScrollRankingListUnit _mine = null!;

    /// <summary>Places as indexes of the list; -1 is the podium above it.
    /// While the player's row moves, `_place` is between the old and the new one.</summary>
    int _oldPlace, _newPlace;
    float _place;
    int _firstRank;

    /// <summary>Rows that appear one by one when a contest is over.</summary>
    const int CalledRows = 3;
    const float CallSeconds = 0.25f, AppearSeconds = 0.3f, ToMineSeconds = 0.5f;

    Routine? _climb;
    Tween _step;

    public bool IsRankChanging => _oldPlace != _newPlace;
    public int MyPlace => _newPlace;

    float Pitch => GetDataCount() > 1 ? GetUnitStart(1) - GetUnitStart(0) : 0;
    float StartOf(float place) => GetUnitStart(0) + place * Pitch;
    float ViewHeight => Node.Rect!.Size.Y;

    /// <summary>`me`: the player's row, even if `rows` doesn't have it.</summary>
    public void SetInfo(List<RankingRow> rows, RankingRow? me)
    {
        _climb?.Stop();
        _step.Kill();
        MakeList(rows);
        _firstRank = rows.Count > 0 ? rows[0].Rank : 1;
        _oldPlace = _newPlace = rows.FindIndex(static row => row.IsMe);
        _place = _newPlace;
        (_mine.Node.Active, _mine.Node.Scale) = (_newPlace >= 0, Vector2.One);
        if (me is not null) _mine.Show(me);
        if (_newPlace >= 0) FocusOn(_place);
        PutRows();
    }

    /// <summary>Moves the player's row from the place that the player has seen last. `SetInfo` stops the movement.</summary>
    public Routine ShowClimb(int pastRank) => _climb = StartRoutine(ProcessRankingAnimation(pastRank));

    IEnumerator<Wait> ProcessRankingAnimation(int pastRank)
    {
        _oldPlace = Math.Clamp(pastRank - _firstRank, -1, GetDataCount() - 1);
        if (!IsRankChanging) yield break;
        _mine.Node.Active = true;
        _place = _oldPlace;
        FocusOn(_place);
        yield return Wait.Seconds(StartSeconds);
        yield return _step = _mine.Node.ScaleTo(Lift, LiftSeconds);

        var seconds = Math.Min(SecondsForFirst + SecondsForNext * (Math.Abs(_newPlace - _oldPlace) - 1), MostSeconds);
        yield return _step = Node.Count(_oldPlace, Math.Max(_newPlace, 0), seconds, MoveTo).Ease(Ease.InOutQuad);
        if (_newPlace < 0)
        {
            // Up to the podium: the player's row disappears, and the rival who had that place takes the first row of the list.
            _mine.Node.ScaleTo(0, SetDownSeconds).Ease(Ease.InBack);
            yield return _step = Node.Count(0, _newPlace, SetDownSeconds, MoveTo);
        }
        else
        {
            yield return _step = _mine.Node.ScaleTo(1, SetDownSeconds).Ease(Ease.OutBack);
            if (_newPlace < _oldPlace) Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _mine.Node);
        }
        _oldPlace = _newPlace;
        _mine.Node.Active = _newPlace >= 0;
    }

    /// <summary>Shows the first three one by one, the third one first. Then the list scrolls to the player's place.</summary>
    public void CallFirst() => _climb = StartRoutine(ProcessCallFirst());

    IEnumerator<Wait> ProcessCallFirst()
    {
        FocusOn(0);
        // The rows exist from the next frame on.
        yield return Wait.NextFrame;
        var rows = Enumerable.Range(0, Math.Min(CalledRows, GetDataCount())).Select(place => place == _newPlace ? _mine.Node : GetUnit(place)?.Node)
            .OfType<Node>().Reverse().ToList();
        foreach (var (i, row) in rows.Index())
        {
            row.Scale = Vector2.Zero;
            row.ScaleTo(1, AppearSeconds).Delay((i + 1) * CallSeconds).Ease(Ease.OutQuad);
        }
        foreach (var _ in rows)
        {
            yield return Wait.Seconds(CallSeconds);
            World.Sounds.Play("sfx_common_get");
        }
        yield return Wait.Seconds(CallSeconds);
        if (_newPlace >= 0) yield return _step = Node.Count(0, _newPlace, ToMineSeconds, FocusOn).Ease(Ease.InOutQuad);
    }

    void MoveTo(float place)
    {
        if (MathF.Round(place) != MathF.Round(_place)) World.Sounds.Play("sfx_leaderboard_ladderMove");
        _place = place;
        FocusOn(place);
    }

    void FocusOn(float place)
    {
        var surplus = ScrollView.Content.AddRect().Size.Y - ViewHeight;
        ScrollView.NormalizedPosition = new(0, surplus <= 0 ? 1 : 1 - Math.Clamp((StartOf(place) + Pitch / 2 - ViewHeight / 2) / surplus, 0, 1));
    }

    protected override void OnLateUpdate() => PutRows();

    void PutRows()
    {
        if (!_mine.Node.Active || GetDataCount() == 0) return;
        var rect = _mine.Node.Rect!;
        var top = Math.Clamp(ScrollView.Content.AddRect().AnchoredPosition.Y - StartOf(_place), rect.Size.Y - ViewHeight, 0);
        rect.AnchoredPosition = new(0, top - rect.Size.Y / 2);
        if (!IsRankChanging) return;
        Move(_mine, _place);

        // Rivals who are passed move by one place, towards the player's old one.
        var step = Math.Sign(_oldPlace - _newPlace);
        for (var i = _newPlace + step; i != _oldPlace + step; i += step)
        {
            if (i < 0 || GetUnit(i) is not { } unit) continue;
            var place = i - step * Math.Clamp(step * (_place - i) + 1, 0, 1);
            unit.Node.Rect!.AnchoredPosition = new(0, -StartOf(place));
            Move(unit, place);
        }
    }

    /// <summary>Moves a row, which then shows the rank and the prize of the nearest place.</summary>
    void Move(UIScrollRankingListUnit unit, float place)
    {
        var nearest = (int)MathF.Round(place);
        unit.MoveTo(_firstRank + nearest, GetData(Math.Clamp(nearest, 0, GetDataCount() - 1)));
    }
}
