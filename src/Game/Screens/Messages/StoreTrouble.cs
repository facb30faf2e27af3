namespace Fernwick;

/// <summary>Tells the player when nothing can be saved, asks what to do, and says when saving works again.</summary>
public sealed class StoreTrouble : Component
{
    KeyValueStore? _store;
    bool _wasTold, _isAwaited;

    /// <summary>False on pages that pass by themselves, like the title: nobody could read the question there.</summary>
    bool IsSettled => _isAwaited || PageManager.I?.GetCurrPageData() is { PageID: PageID.InGame or PageID.NewLobby };

    /// <summary>Waits for the player's answer, for callers that can't go on without it.</summary>
    public IEnumerator<Wait> WaitForAnswer()
    {
        _isAwaited = true;
        while (_store?.State == StoreState.OnlyInMemory && !_wasTold || PopupManager.I.Contains(PopupID.MsgConfirm)) yield return Wait.NextFrame;
        _isAwaited = false;
    }

    protected override void OnCreate() => _store = World.Find<KeyValueStore>();

    protected override void OnUpdate()
    {
        if (_store is null || _store.State == StoreState.Kept && !_wasTold || PopupManager.I is null || ToastManager.I is null) return;
        if (UIManager.IsDimmerEnabled() || BehaviorTreeManager.I is { IsShowing: true } || _store.State != StoreState.InUse && !IsSettled) return;
        if (_store.State == StoreState.Kept)
        {
            _wasTold = false;
            ToastManager.I.Show(StringDataManager.I.GetString("store_trouble.over"));
        }
        else if (!_wasTold) Tell();
    }

    void Tell()
    {
        _wasTold = true;
        var isInUse = _store!.State == StoreState.InUse;
        var text = !isInUse ? "store_trouble." : _store.IsHeld ? "store_trouble.held_" : "store_trouble.in_use_";
        PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = Text($"{text}title"), Contents = Text($"{text}desc"),
            YesButton = Text("store_trouble.try_again"), NoButton = Text(isInUse ? "common.button_quit" : "store_trouble.play_on"),
            closeAtMarginClick = false,
            OnConfirmAction = triesAgain =>
            {
                if (triesAgain) _wasTold = _store.TryAgain() == StoreState.Kept;
                else if (isInUse) World.App.Quit();
            },
        }, hidePrev: false);
    }

    static string Text(string id) => StringDataManager.I.GetString(id);
}
