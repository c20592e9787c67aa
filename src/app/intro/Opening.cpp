#include "app/intro/Opening.h"

#include "async/executors/Coroutine.h"
#include "async/util/CommonUtility.h"
#include "engine/anim/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/audio/VideoPlayer.h"
#include "engine/text/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "net/http/LanguageName.h"

namespace Tavrin::Omber::GUI {

using namespace Engine;
using Tessel::NextFrame;
using Tessel::Routine;

void OpeningView::Fields(FieldVisitor& v) {
    v("_textProgressCurrrnet", _textProgressCurrrnet);
    v("_textProgressTotal", _textProgressTotal);
    v("_textSubtitle", _textSubtitle);
    v("_progressBar", _progressBar);
    v("_enusSrt", _enusSrt);
    v("_zhtwSrt", _zhtwSrt);
    v("_zhcnSrt", _zhcnSrt);
    v("_jajpSrt", _jajpSrt);
    v("_kokrSrt", _kokrSrt);
    v("_videoPlayer", _videoPlayer);
}

const std::string& OpeningView::SubtitlesOf(std::string_view language) const {
    const std::string_view code = LanguageName::ToCode(language);
    return code == "ja_JP"   ? _jajpSrt
           : code == "ko_KR" ? _kokrSrt
           : code == "zh_TW" ? _zhtwSrt
           : code == "zh_CN" ? _zhcnSrt
                             : _enusSrt;
}

void OpeningView::OnCreate() {
    const std::string& file = SubtitlesOf(Part<Localization>().Language());
    _subtitlePlayer.emplace(Part<Assets>().Read(file).value_or(""), _textSubtitle);
    _animator = Get<Animator>();
}

void OpeningView::OnUpdate() { _subtitlePlayer->Advance(static_cast<float>(_videoPlayer->Position()) / 1000); }

void OpeningView::DisplayProgress(std::int64_t progress, std::int64_t total) {
    if (progress == _progress) return;
    _progress = progress;
    _textProgressCurrrnet->SetText(CommonUtility::FormatSize(static_cast<std::uint64_t>(progress)));
    _textProgressTotal->SetText(CommonUtility::FormatSize(static_cast<std::uint64_t>(total)));
    _progressBar->SetFillAmount(total > 0 ? static_cast<float>(progress) / static_cast<float>(total) : 1);
}

void OpeningView::ShowSkipButton() {
    if (_animator) _animator->SetTrigger("Click");
}

Routine OpeningPresenter::Run() {
    Tessel::Coroutine movie(_videoScreen.Play());
    for (;; co_yield NextFrame) {
        movie.Resume(Tessel::Coroutine::Delta());
        _view.DisplayProgress(_downloader.BytesDownloaded(), _downloader.Size());
        if (movie.Finished()) co_return;
    }
}

}  // namespace Tavrin::Omber::GUI
