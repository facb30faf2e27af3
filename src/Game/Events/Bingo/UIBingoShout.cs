namespace Fernwick;

/// <summary>Celebrates a full line: "Bingo!" drops in, with a ball for each letter.</summary>
public sealed class UIBingoShout : Component
{
    const float DropHeight = 1100;

    Template _ball = null!;
    float _between = 186, _delayBetweenBalls = 0.1f, _secondsToDrop = 0.45f, _secondsToRead = 1.6f;

    /// <summary>Pictures of the balls, which take turns.</summary>
    readonly List<Picture> _colors = [];
    readonly List<Node> _balls = [];

    public void Show()
    {
        foreach (var ball in _balls) ball.Destroy();
        _balls.Clear();
        Node.Active = true;
        StartRoutine(Process([.. StringDataManager.I.GetString("bingo.line").Where(char.IsLetter)]));
    }

    IEnumerator<Wait> Process(char[] letters)
    {
        World.Sounds.Play("sfx_bingo_shout");
        for (var i = 0; i < letters.Length; i++)
        {
            var ball = _ball.Instantiate(World, Node);
            ball.Require<Image>().Picture = _colors[i % _colors.Count];
            ball.Child("letter")!.Require<Text>().Value = $"{char.ToUpperInvariant(letters[i])}";
            var place = new Vector2((i - (letters.Length - 1) / 2f) * _between, 0);
            ball.Rect!.AnchoredPosition = place + new Vector2(0, DropHeight);
            ball.MoveAnchoredTo(place, _secondsToDrop).Ease(Ease.OutBounce);
            _balls.Add(ball);
            yield return Wait.Seconds(_delayBetweenBalls);
        }
        yield return Wait.Seconds(_secondsToDrop);
        AFairKeepsake.Cheer(Node);
        yield return Wait.Seconds(_secondsToRead);
        foreach (var ball in _balls)
        {
            ball.MoveAnchoredTo(ball.Rect!.AnchoredPosition + new Vector2(0, DropHeight), _secondsToDrop).Ease(Ease.InBack);
            yield return Wait.Seconds(_delayBetweenBalls / 2);
        }
        yield return Wait.Seconds(_secondsToDrop);
        Node.Active = false;
    }
}
